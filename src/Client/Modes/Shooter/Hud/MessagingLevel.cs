namespace Client;

/// <summary>The players for whom a message of the match is meant. NONE sets no limit.</summary>
public enum MessagingLevel { NONE, LIVE_PLAYER, SPECTATOR_ONLY, LIFE_ZERO_PLAYER_ONLY, ALL }
