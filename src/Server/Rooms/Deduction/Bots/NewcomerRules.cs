namespace Server.Rooms.Deduction.Bots;

/// <summary>How hunters treat a player in his first matches.</summary>
/// <param name="Matches">So many of a mode he is new to it.</param>
/// <param name="Pace">How fast they run after him, as a share of what they could.</param>
public sealed record NewcomerRules(int Matches, float Pace);
