namespace Client;

/// <summary>Whether the player knows already that a map is open to him.</summary>
public enum LockStatus { Locked, RecentUnlocked, AlreadyUnlocked }
