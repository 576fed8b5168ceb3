namespace Client;

/// <summary>Where a squad lands in a royale; the names are text terms.</summary>
public enum SpawnLocationSquadBR { IndiaGate, RedFort, ConnaughtPlace, PresidentialHouse }
