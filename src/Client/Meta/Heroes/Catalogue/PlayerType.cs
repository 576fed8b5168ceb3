namespace Client;

/// <summary>What a hero is good at.</summary>
public enum PlayerType { Attack, Defense, Support }
