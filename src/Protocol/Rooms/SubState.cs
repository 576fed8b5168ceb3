namespace Protocol.Rooms;

/// <summary>What the player is busy with, seen from far away.</summary>
public enum SubState { None, Lobby, InGame, MiniGame, GameEnd, GameStart, Meeting, GameStats }
