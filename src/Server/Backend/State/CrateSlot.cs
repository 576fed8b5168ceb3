namespace Server;

/// <summary>One slot in the row of won crates: free, locked, unlocking or ready.</summary>
public sealed class CrateSlot
{
    public const long kLocked = -1;

    public string Crate { get; set; } = "";

    /// <summary>When the crate can be opened, in Unix seconds; <see cref="kLocked"/> until the player starts to unlock it.</summary>
    public long AvailableAt { get; set; } = kLocked;

    /// <summary>Seconds that unlocking the crate takes.</summary>
    public int Duration { get; set; }

    /// <summary>Index of the crate among the first crates that each player wins, whose contents are fixed; -1 for any other crate.</summary>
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
