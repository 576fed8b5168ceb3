namespace Client;

/// <summary>Where a player starts in a battle royale. The names are text terms.</summary>
public enum SpawnLocationBR { Metro, BusStop, TrainStation, SeaLink }
