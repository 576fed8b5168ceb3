using System.Text.Json;

namespace Server;

/// <summary>A goal for missions. Its condition and increment are evaluated by client and server; `{target}` in them stands for the number to reach.</summary>
/// <param name="NameOne">Name of the mission if the number to reach is 1; null if it is <paramref name="Name"/> then, too.</param>
/// <param name="WithoutSteps">
/// For a goal about upgrades, the goal that replaces it in the season pass while no upgrade is open to the player, however much gold they have. The draw of
/// daily missions then skips the goal about upgrades. Null for goals that never need replacing.
/// </param>
public sealed record MissionGoal(string Name, string? NameOne, IReadOnlyList<int> Targets,
    string Icon, JsonElement Condition, JsonElement IncrementBy, string? NeedsHero, string? WithoutSteps);
