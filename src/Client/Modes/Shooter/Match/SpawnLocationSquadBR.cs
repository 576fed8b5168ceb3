namespace Client;

/// <summary>Where a squad starts in a battle royale. The names are text terms.</summary>
public enum SpawnLocationSquadBR { IndiaGate, RedFort, ConnaughtPlace, PresidentialHouse }
