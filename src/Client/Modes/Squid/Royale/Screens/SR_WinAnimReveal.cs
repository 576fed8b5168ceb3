using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>Somebody on the winners' stage of the playground: coins rain on who has won, and everybody dances.</summary>
public sealed class SR_WinAnimReveal : Component
{
    const float kFade = 0.5f, kCoins = 0.16f, kNameFade = 0.3f;
    const int kNameLength = 11;

    [Field] Particles particleCoinUIFX = null!;
    [Field] Skeleton mHumanFace = null!;
    [Field] FadeGroup mHumanFaceCG = null!;
    [Field] Label mImposterName = null!;
    /// <summary>Of the figure, not of its name.</summary>
    [Field] float mSize = 1;

    public void ResetUI()
    {
        mHumanFaceCG.Alpha = 0;
        SetPlayerName(false, null);
        particleCoinUIFX.Node.Active = false;
        mHumanFaceCG.Node.Scale = new(mSize);
        Node.Active = true;
    }

    public void ShowWinnerInGameEndScreenSRRedGreenLightMode(Player imposterInfo, bool hasWon, Action? onImposterRevealed)
    {
        ResetUI();
        mHumanFace.ShowPlain(imposterInfo, "squid_idle");
        mHumanFaceCG.FadeTo(1, kFade).OnEnd(() => Run(SetCoinAnimation(imposterInfo, hasWon, onImposterRevealed)));
    }

    public void SetPlayerName(bool shouldShowName, Player? player) =>
        mImposterName.Text = shouldShowName ? ClassicLooks.NameOf(player, kNameLength) : "";

    IEnumerator SetCoinAnimation(Player player, bool hasWon, Action? onImposterRevealed)
    {
        yield return Wait.Seconds(kCoins);
        particleCoinUIFX.Node.Active = hasWon;
        SetPlayerName(hasWon, player);
        mImposterName.Alpha = 0;
        mImposterName.FadeTo(1, kNameFade);
        var dance = mHumanFace.Play(0, hasWon ? "cop_win" : "idle_victory", true);
        // nobody dances in step
        dance.Time = dance.Length * Random.Shared.NextSingle();
        onImposterRevealed?.Invoke();
    }
}
