using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>My biscuit has cracked, or time has run out for it.</summary>
public sealed class CCKilledOverlay : SRKilledOverlay
{
    const float kShotAfter = 1.3f;

    [Field] Skeleton mBiscuit = null!;
    [Field] Label mMessageText = null!;
    [Field] Sound ShootingSound = null!;

    /// <summary>Term of what went wrong.</summary>
    public static string LostReason { get; set; } = "OUT OF TIME";

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        mMessageText.Text = ScriptLocalization.Get(LostReason);
        Schedule(() => QZ_SoundManager.Instance.PlayAudioClip(ShootingSound), kShotAfter);
        mBiscuit.Play(0, $"break_{Sweets.NameOf(inPlayer.HoneycombShape)}", false);
    }
}
