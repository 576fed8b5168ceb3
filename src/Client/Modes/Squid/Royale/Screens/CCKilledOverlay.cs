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

    /// <summary>What went wrong; null: the time.</summary>
    public static string? LostReason { get; set; }

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        mMessageText.Text = LostReason ?? QZ_UI_Screen_Strings.TIMEOUT;
        Schedule(() => QZ_SoundManager.Instance.PlayAudioClip(ShootingSound), kShotAfter);
        mBiscuit.Play(0, $"break_{Sweets.NameOf(inPlayer.HoneycombShape)}", false);
    }
}
