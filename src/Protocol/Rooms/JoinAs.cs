namespace Protocol.Rooms;

/// <summary>Roles in which a player is willing to join a room.</summary>
public enum JoinAs : byte { NONE, PLAYER_ONLY, SPECTATOR_ONLY, PLAYER_THEN_SPECTATOR }
