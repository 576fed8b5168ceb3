namespace Client;

/// <summary>Score and position of a squad in Pool Party. The best squad has position 1.</summary>
public sealed record ScoreData(string SquadId, int SquadScore, int SquadPosition);
