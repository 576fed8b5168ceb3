namespace Server.Rooms.Shooter;

/// <summary>A squad that was formed for a match: its players, and the animal and the colour that stand for it.</summary>
public sealed record SquadPlan(string Id, string Animal, string Colour, List<Occupant> Members);
