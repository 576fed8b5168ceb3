namespace Client;

/// <summary>Sections of a profile.</summary>
public enum PlayerProfileInfoSection { ePlayerStats, ePlayerFav, ePlayerActions }
