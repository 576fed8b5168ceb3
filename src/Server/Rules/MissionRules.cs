using System.Text.Json;

namespace Server;

/// <summary>The goals that missions are drawn from, and how many of which kind a player has at a time.</summary>
public sealed record MissionRules(
    IReadOnlyDictionary<string, MissionGoal> Pool,
    IReadOnlyDictionary<string, MissionType> Types,
    IReadOnlyDictionary<string, IReadOnlyList<string>> FirstDay);

/// <summary>One goal. The client evaluates its condition and its increment after each match; `{target}` stands for the number.</summary>
public sealed record MissionGoal(string Name, string? NameOne, IReadOnlyList<int> Targets, string Icon, JsonElement Condition, JsonElement IncrementBy, string? NeedsHero);

/// <summary>One kind of mission.</summary>
/// <param name="Target">Which of a goal's numbers it asks for: short, middle or long.</param>
/// <param name="Renews">Seconds after which new ones come; 0 for those of a stage of the pass.</param>
/// <param name="Sets">The goals of each stage.</param>
public sealed record MissionType(int Count, int Target, IReadOnlyList<Goods> Reward, int Renews, string? Tag, bool Golden, bool PerStage)
{
    public IReadOnlyList<string> From { get; init; } = [];
    public IReadOnlyList<string> Always { get; init; } = [];
    public IReadOnlyList<IReadOnlyList<string>> Sets { get; init; } = [];
}
