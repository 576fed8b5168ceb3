namespace Client;

/// <summary>Result of a match for the local player.</summary>
public enum GAME_END { NONE, WIN, LOST, DRAW }
