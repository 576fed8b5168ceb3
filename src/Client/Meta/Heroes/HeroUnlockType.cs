namespace Client;

/// <summary>Sorts the hero list: who can be played comes first.</summary>
public enum HeroUnlockType { LOCK, UNLOCK }
