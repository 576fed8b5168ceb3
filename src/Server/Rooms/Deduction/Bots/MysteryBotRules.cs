namespace Server.Rooms.Deduction.Bots;

/// <summary>The part of `rules/mystery` that only the server knows.</summary>
[Table("mystery")]
public sealed record MysteryBotRules(BotRules Bots);
