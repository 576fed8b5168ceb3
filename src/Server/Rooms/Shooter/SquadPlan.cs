namespace Server.Rooms.Shooter;

/// <summary>A squad as it is drawn for a match.</summary>
public sealed record SquadPlan(string Id, string Animal, string Colour, List<Occupant> Members);
