using System.Text.RegularExpressions;

namespace Server;

/// <summary>The goals from which missions are drawn, and how many missions of each type a player has at a time.</summary>
/// <param name="FirstDay">The goals that a player gets the first time instead of drawn ones, by the type of mission.</param>
[Table("missions")]
public sealed partial record MissionRules(
    IReadOnlyDictionary<string, MissionGoal> Pool,
    IReadOnlyDictionary<string, MissionType> Types,
    IReadOnlyDictionary<string, IReadOnlyList<string>> FirstDay) : ICheckedRules
{
    /// <summary>Reports goals that count something under an unknown name. They would never advance.</summary>
    public IEnumerable<string> FindProblems() =>
        from goal in Pool
        from name in NamesIn(goal.Value).Except(Deeds.Counted)
        select $"{goal.Key} asks for \"{name}\", which nobody counts";

    /// <summary>Finds the names of what a goal counts.</summary>
    static IEnumerable<string> NamesIn(MissionGoal goal) => Paths().Matches($"{goal.Condition} {goal.IncrementBy}").Select(path => path.Value);

    /// <summary>Matches the names of what a goal counts, which are in quotes and have two parts, such as `match_sfs.tk`.</summary>
    [GeneratedRegex(@"(?<="")\w+\.\w+(?="")")]
    private static partial Regex Paths();
}
