namespace Client;

/// <summary>What stands between the player and a mode; the default is nothing.</summary>
public readonly record struct LockedStateInfo(string? LockedStateMessage, int UnlockIqPoints, ModeLockType LockedBy);
