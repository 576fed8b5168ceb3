/*
 * Keeps the reason for the loss when the screen is pushed, then shows its words, breaks the
 * biscuit in the player's own shape and plays a delayed shot.
 */
using Protocol.Rooms;
using QZ_MiniTasks;
using SR_MiniTasks.CookieCarve;

namespace Client;

/// <summary>The overlay for players who are eliminated in the honeycomb round.</summary>
public sealed class CCKilledOverlay : SRKilledOverlay
{
    const float kShotDelay = 1.3f;

    [Field] Skeleton mBiscuit = null!;
    [Field] Label mMessageText = null!;
    [Field] Sound ShootingSound = null!;

    LostReason mReason;

    public override void OnPush(Data data)
    {
        // Read before the base call, so that the reason is there whenever the base class shows the
        // overlay.
        mReason = (LostReason)data.Get<int>("resn");
        base.OnPush(data);
    }

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        mMessageText.Text = mReason.Words();
        Schedule(() => QZ_SoundManager.Instance.PlayAudioClip(ShootingSound), kShotDelay);
        mBiscuit.Play(track: 0, $"break_{BiscuitShapes.NameOf(inPlayer.HoneycombShape)}", loop: false);
    }
}
