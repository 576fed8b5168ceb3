namespace Client;

/// <summary>Whether a hero is locked or unlocked.</summary>
public enum HeroUnlockType { LOCK, UNLOCK }
