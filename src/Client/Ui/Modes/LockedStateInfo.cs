namespace Client;

/// <summary>Why a mode is locked. The default value stands for a mode that isn't.</summary>
public readonly record struct LockedStateInfo(string? LockedStateMessage, int UnlockIqPoints, ModeLockType LockedBy);
