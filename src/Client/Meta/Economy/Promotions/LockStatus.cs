namespace Client;

/// <summary>Whether a map is locked, newly unlocked, or unlocked and already announced to the player.</summary>
public enum LockStatus { Locked, RecentUnlocked, AlreadyUnlocked }
