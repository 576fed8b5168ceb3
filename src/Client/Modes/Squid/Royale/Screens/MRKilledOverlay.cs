using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>The overlay for players who have lost their duel of marbles.</summary>
public sealed class MRKilledOverlay : SRKilledOverlay
{
    const float kFadeTime = 0.5f;

    /// <summary>Seconds that the player's first clip lasts. By then, the marble has rolled to where <see cref="mMyMarble"/> lies.</summary>
    const float kMarbleRollTime = 2.27f;

    [Field] Skeleton GuardGraphic = null!;
    [Field] Node mMyMarble = null!;

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        mMyMarble.Active = false;
        GuardGraphic.Alpha = PlayerGraphic.Alpha = 1;
        GuardGraphic.Play(track: 0, "cop_idle", loop: true);
        Run(PlayThrowAnim());
    }

    IEnumerator PlayThrowAnim()
    {
        yield return Wait.Seconds(kMarbleRollTime);
        mMyMarble.Active = true;
        PlayerGraphic.Play(track: 0, "marble_play", loop: true);
        yield return Wait.Seconds(0.7f);
        GuardGraphic.Play(track: 0, "guard_shoot", loop: false);
        yield return Wait.Seconds(0.5f);
        PlayerGraphic.FadeTo(0, kFadeTime);
        mHdrText.FadeTo(0, kFadeTime);
        mMyMarble.Active = false;
        yield return Wait.Seconds(0.3f);
        GuardGraphic.FadeTo(0, kFadeTime);
    }
}
