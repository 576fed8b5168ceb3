using System.Text.Json;

namespace Server;

/// <summary>
/// A goal for missions. Its condition and increment are evaluated by client and server; `{target}` in them stands for the number to reach.
/// </summary>
/// <param name="NameOne">Name of the mission if the number to reach is 1; null if it is <paramref name="Name"/> then, too.</param>
/// <param name="WithoutSteps">
/// For a goal that needs an upgrade: its replacement in the season pass if the player couldn't buy any upgrade, even with enough gold. The draw of daily
/// missions skips the goal in this case.
/// </param>
public sealed record MissionGoal(string Name, string? NameOne, IReadOnlyList<int> Targets,
    string Icon, JsonElement Condition, JsonElement IncrementBy, string? NeedsHero, string? WithoutSteps);
