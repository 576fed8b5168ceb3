namespace Server;

/// <summary>The steps of the trophy road, in the form that the client reads.</summary>
public sealed record LeagueLevels(IReadOnlyList<LeagueLevel> Lvls);
