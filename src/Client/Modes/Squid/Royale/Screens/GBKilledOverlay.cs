/*
 * Turns the figure round at the start position and, after a short delay, lets it jump towards the
 * end position, fall and disappear.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The overlay for players who have jumped onto the wrong pane of the glass bridge.</summary>
public sealed class GBKilledOverlay : SRKilledOverlay
{
    const float kJumpDelay = 0.7f, fMoveTime = 1;

    [Field] Node mTrStartPos = null!, mTrEndPos = null!;

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        PlayerGraphic.Node.Position = mTrStartPos.Position;
        PlayerGraphic.ScaleX = -1;
        Schedule(PlayFallAnim, kJumpDelay);
    }

    void PlayFallAnim()
    {
        // Only X is given a target here; the slide takes 1 second and runs alongside the jump
        // clip.
        PlayerGraphic.Node.MoveTo(mTrEndPos.Position.X, y: null, fMoveTime).With(Ease.InOutSine);
        PlayerGraphic.Speed = 0.5f;
        // The jump plays at half speed. Its end restores the speed before the fall starts, and the
        // end of the fall hides the figure.
        PlayerGraphic.Play(track: 0, "gb_jump", loop: false).Completed += () =>
        {
            PlayerGraphic.Speed = 1;
            PlayerGraphic.Play(track: 0, "gb_jump_fall", loop: false).Completed += () => PlayerGraphic.Node.Active = false;
        };
    }
}
