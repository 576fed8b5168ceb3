namespace Client;

/// <summary>How a squad stands in a party; the best one has position 1.</summary>
public sealed record ScoreData(string SquadId, int SquadScore, int SquadPosition);
