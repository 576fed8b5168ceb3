namespace Client;

/// <summary>The classes of heroes.</summary>
public enum PlayerType { Attack, Defense, Support }
