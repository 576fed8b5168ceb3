using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>A player at the end of a playground match. Coins rain on the winners, and everybody dances.</summary>
public sealed class SR_WinAnimReveal : Component
{
    const float kFadeTime = 0.5f, kCoinsDelay = 0.16f, kNameFadeTime = 0.3f;
    const int kNameLength = 11;
    const string kWinnersDance = "cop_win", kOthersDance = "idle_victory";

    [Field] Particles particleCoinUIFX = null!;
    [Field] Skeleton mHumanFace = null!;
    [Field] FadeGroup mHumanFaceCG = null!;
    [Field] Label mImposterName = null!;
    /// <summary>Scale of the figure. The name below it isn't scaled.</summary>
    [Field] float mSize = 1;

    public void ResetUI()
    {
        mHumanFaceCG.Alpha = 0;
        SetPlayerName(shouldShowName: false, player: null);
        particleCoinUIFX.Node.Active = false;
        mHumanFaceCG.Node.Scale = new(mSize);
        Node.Active = true;
    }

    public void ShowWinnerInGameEndScreenSRRedGreenLightMode(Player imposterInfo, bool hasWon, Action? onImposterRevealed)
    {
        ResetUI();
        mHumanFace.ShowPlain(imposterInfo, "squid_idle");
        mHumanFaceCG.FadeTo(1, kFadeTime).OnEnd(() => Run(SetCoinAnimation(imposterInfo, hasWon, onImposterRevealed)));
    }

    public void SetPlayerName(bool shouldShowName, Player? player) =>
        mImposterName.Text = shouldShowName ? ClassicLooks.NameOf(player, kNameLength) : "";

    IEnumerator SetCoinAnimation(Player player, bool hasWon, Action? onImposterRevealed)
    {
        yield return Wait.Seconds(kCoinsDelay);
        particleCoinUIFX.Node.Active = hasWon;
        SetPlayerName(hasWon, player);
        mImposterName.Alpha = 0;
        mImposterName.FadeTo(1, kNameFadeTime);
        string clip = hasWon ? kWinnersDance : kOthersDance;
        var dance = mHumanFace.Play(track: 0, clip, loop: true);
        // Everybody begins at a random point of the dance, so that they don't move in step.
        dance.Time = dance.Length * Random.Shared.NextSingle();
        onImposterRevealed?.Invoke();
    }
}
