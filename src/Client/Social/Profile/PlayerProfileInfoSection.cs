namespace Client;

/// <summary>The parts of a profile.</summary>
public enum PlayerProfileInfoSection { ePlayerStats, ePlayerFav, ePlayerActions }
