using System.Text.Json;

namespace Server;

/// <summary>One goal. The client evaluates its condition and its increment after each match; `{target}` stands for the number.</summary>
public sealed record MissionGoal(string Name, string? NameOne, IReadOnlyList<int> Targets,
    string Icon, JsonElement Condition, JsonElement IncrementBy, string? NeedsHero);
