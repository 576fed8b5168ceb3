namespace Server;

/// <summary>The goals that missions are drawn from, and how many of which kind a player has at a time.</summary>
[Table("missions")]
public sealed record MissionRules(
    IReadOnlyDictionary<string, MissionGoal> Pool,
    IReadOnlyDictionary<string, MissionType> Types,
    IReadOnlyDictionary<string, IReadOnlyList<string>> FirstDay);
