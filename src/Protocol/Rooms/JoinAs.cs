namespace Protocol.Rooms;

/// <summary>What a player is content to be in the room that he joins.</summary>
public enum JoinAs : byte { NONE, PLAYER_ONLY, SPECTATOR_ONLY, PLAYER_THEN_SPECTATOR }
