namespace Server.Rooms.Deduction.Bots;

/// <summary>What only the server knows of `rules/mystery`.</summary>
[Table("mystery")]
public sealed record CrewRules(BotRules Bots);
