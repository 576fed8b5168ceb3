namespace Client;

/// <summary>Whom a message on the match screen is for.</summary>
public enum MessagingLevel { NONE, LIVE_PLAYER, SPECTATOR_ONLY, LIFE_ZERO_PLAYER_ONLY, ALL }
