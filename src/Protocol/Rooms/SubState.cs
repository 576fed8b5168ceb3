namespace Protocol.Rooms;

/// <summary>Rough state of a player: in the menus (None), in a lobby, or in a phase of a match.</summary>
public enum SubState { None, Lobby, InGame, MiniGame, GameEnd, GameStart, Meeting, GameStats }
