namespace Client;

/// <summary>How a match ended for me.</summary>
public enum GAME_END { NONE, WIN, LOST, DRAW }
