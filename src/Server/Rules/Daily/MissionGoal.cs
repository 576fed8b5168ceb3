using System.Text.Json;

namespace Server;

/// <summary>One goal. The client evaluates its condition and its increment after each match; `{target}` stands for the number.</summary>
/// <param name="WithoutSteps">For an upgrade: the goal instead of it for who has no step left that lacks nothing but gold.</param>
public sealed record MissionGoal(string Name, string? NameOne, IReadOnlyList<int> Targets,
    string Icon, JsonElement Condition, JsonElement IncrementBy, string? NeedsHero, string? WithoutSteps);
