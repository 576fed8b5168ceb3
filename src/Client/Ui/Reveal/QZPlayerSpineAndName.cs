using Protocol.Rooms;

namespace Client;

/// <summary>A cop or robber in the screens before and after a match of cops and robbers: in uniform, on a stand in the player's colour.</summary>
public sealed class QZPlayerSpineAndName : Component
{
    const int kMaxDevilNameLength = 11, kMaxNameLength = 14;

    [Field] Skeleton mPlayerSpine = null!;
    [Field] PetUIController mPlayerPetSpine = null!;
    [Field] FadeGroup mPlayerSpineCG = null!;
    [Field] Label mPlayerName = null!;
    [Field] Image mStand = null!;

    protected override void OnCreated()
    {
        mPlayerSpineCG.Alpha = 0;
        mPlayerName.Text = "";
        mStand.Alpha = 0;
    }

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
        int maxNameLength = playerInfo.IsDevil ? kMaxDevilNameLength : kMaxNameLength;
        mPlayerName.Text = showPlayerName ? ClassicLooks.NameOf(playerInfo, maxNameLength) : "";
        mPlayerName.Color = playerInfo.IsMe ? Color.Parse("#8BE04E")!.Value : Color.White;
        // The number that robbers hold would be mirrored otherwise.
        if (!playerInfo.IsDevil) SetPlayerFaceDirection(looksRight: true);
        SetAnimState(animName, shouldLoop);
        if (showPet) mPlayerPetSpine.ShowOwnPet(playerInfo, "happy");
    }

    public void SetAnimState(string animName, bool shouldLoop) => mPlayerSpine.Play(track: 0, animName, shouldLoop);

    /// <summary>Turns the figure, but not the name. With a scale of 1, a figure looks left.</summary>
    public void SetPlayerFaceDirection(bool looksRight) => mPlayerSpine.ScaleX = looksRight ? -1 : 1;
}
