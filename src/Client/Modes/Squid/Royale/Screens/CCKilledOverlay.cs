using Protocol.Rooms;

namespace Client;

/// <summary>My biscuit has cracked, or time has run out for it.</summary>
public sealed class CCKilledOverlay : SRKilledOverlay
{
    [Field] Skeleton mBiscuit = null!;
    [Field] Label mMessageText = null!;

    /// <summary>Term of what went wrong.</summary>
    public static string LostReason { get; set; } = "OUT OF TIME";

    protected override void ShowOverlay(Player inPlayer, float autoCloseTime)
    {
        base.ShowOverlay(inPlayer, autoCloseTime);
        mMessageText.Text = ScriptLocalization.Get(LostReason);
        mBiscuit.Play(0, $"break_{Sweets.NameOf(inPlayer.HoneycombShape)}", false);
    }
}
