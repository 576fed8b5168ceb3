namespace Server;

/// <summary>One place in the row of crates won: free, locked, unlocking or ready.</summary>
public sealed class CrateSlot
{
    public const long kLocked = -1;

    public string Crate { get; set; } = "";

    /// <summary>When the crate can be opened; -1 until its clock is started.</summary>
    public long AvailableAt { get; set; } = kLocked;

    public int Duration { get; set; }

    /// <summary>Which of the fixed first crates this is; -1 for one with drawn contents.</summary>
    public int First { get; set; } = -1;

    public bool IsFree => Crate == "";

    public bool IsUnlocking(long now) => !IsFree && AvailableAt > now;

    public bool IsReady(long now) => !IsFree && AvailableAt != kLocked && AvailableAt <= now;

    public void Clear()
    {
        Crate = "";
        AvailableAt = kLocked;
        Duration = 0;
        First = -1;
    }
}
