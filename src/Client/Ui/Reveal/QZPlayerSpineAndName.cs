using Protocol.Rooms;

namespace Client;

/// <summary>A cop or a robber on a stand of his colour, in the uniform that he wears in the prison.</summary>
public sealed class QZPlayerSpineAndName : Component
{
    const int kDevilName = 11, kName = 14;

    [Field] Skeleton mPlayerSpine = null!;
    [Field] PetUIController mPlayerPetSpine = null!;
    [Field] FadeGroup mPlayerSpineCG = null!;
    [Field] Label mPlayerName = null!;
    [Field] Image mStand = null!;

    protected override void OnCreated() => (mPlayerSpineCG.Alpha, mStand.Alpha, mPlayerName.Text) = (0, 0, "");

    public void FadeInOutCharacter(bool showCharacter, float fadeTime, float delay, Action? onAnimStart = null, Action? onAnimComplete = null)
    {
        Node.Active = true;
        float alpha = showCharacter ? 1 : 0;
        mStand.FadeTo(alpha, fadeTime).After(delay);
        mPlayerSpineCG.FadeTo(alpha, fadeTime).After(delay).OnStart(() => onAnimStart?.Invoke()).OnEnd(() => onAnimComplete?.Invoke());
    }

    public void SetPlayerSkinAndAnimState(Player playerInfo, string skinName, string animName, bool shouldLoop, bool showPlayerName, bool showPet)
    {
        AvatarManager.Instance.SetCustomColorAndSkin(mPlayerSpine, playerInfo, skinName);
        var color = ClassicFigure.ColorOf(playerInfo);
        mStand.Color = color with { A = mStand.Alpha };
        mPlayerName.Text = showPlayerName ? ClassicLooks.NameOf(playerInfo, playerInfo.IsDevil ? kDevilName : kName) : "";
        mPlayerName.Color = playerInfo.IsMe ? Color.Parse("#8BE04E")!.Value : Color.White;
        // the number that robbers hold can be read only this way round
        if (!playerInfo.IsDevil) SetPlayerFaceDirection(true);
        SetAnimState(animName, shouldLoop);
        if (showPet) mPlayerPetSpine.HopBeside(playerInfo, "happy");
    }

    public void SetAnimState(string animName, bool shouldLoop) => mPlayerSpine.Play(0, animName, shouldLoop);

    /// <summary>The name stays readable, for only the figure turns.</summary>
    public void SetPlayerFaceDirection(bool looksRight) => mPlayerSpine.ScaleX = looksRight ? -1 : 1;
}
