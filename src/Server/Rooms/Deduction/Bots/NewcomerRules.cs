namespace Server.Rooms.Deduction.Bots;

/// <summary>How hunters treat players in their first matches.</summary>
/// <param name="Matches">Number of matches of a mode in which a player counts as a newcomer.</param>
/// <param name="Pace">Speed at which hunters chase a newcomer, as a share of their full speed.</param>
public sealed record NewcomerRules(int Matches, float Pace);
