namespace Client;

/// <summary>Where somebody lands in a royale; the names are text terms.</summary>
public enum SpawnLocationBR { Metro, BusStop, TrainStation, SeaLink }
