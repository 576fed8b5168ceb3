using System.Collections.Concurrent;
using System.Globalization;
using System.Text.Json;
using Conditions;
using Conditions.Nodes;
using Protocol.Rooms;

namespace Server;

/// <summary>Advances missions by what players really did: by the rooms' reports of matches, and by what they did in the menus.</summary>
public sealed class Deeds(MissionRules rules)
{
    public const string kCrates = "cro";
    public const string kUpgrades = "hu";
    public const string kSpins = "spin";
    public const string kFreeOffers = "dfoff";

    const string kFinished = "mc", kLeft = "mq", kTrophies = "trp", kHero = "hid";
    const string kInMatch = "match_sfs", kByPlayer = "client_stat";

    /// <summary>Placeholder for the mission's target number in the JSON of a goal. It includes the quotes, since the number replaces them, too.</summary>
    const string kTarget = "\"{target}\"";

    /// <summary>Names of all values that the goal of a mission can use.</summary>
    public static IReadOnlyList<string> Counted { get; } =
    [
        .. MatchStats.All.Select(name => $"{kInMatch}.{name}"),
        .. new[] { kFinished, kLeft, kTrophies, kHero, kCrates, kUpgrades, kSpins, kFreeOffers }.Select(name => $"{kByPlayer}.{name}"),
    ];

    readonly ObjectEvaluator _evaluator = new(new DateTimeUtil(new DefaultTimeProvider(DayOfWeek.Sunday, startOfDayOffsetInSecs: 0)));
    readonly ConcurrentDictionary<(string Goal, int Target), (Node Condition, Node IncrementBy)?> _compiled = [];

    /// <summary>The expression of a goal, with the mission's target number filled in.</summary>
    public static string WithTarget(int target, JsonElement expression) =>
        expression.GetRawText().Replace(kTarget, target.ToString(CultureInfo.InvariantCulture));

    /// <summary>Counts a match for the player's missions. If the player left early, only the leaving counts.</summary>
    public void CountMatch(GameRecord game, MatchOutcome outcome, int trophies, long now)
    {
        if (outcome.Quit)
        {
            Count(game, match: new ObjectValue(), player: new ObjectValue { [kLeft] = new IntegerValue(1) }, now);
            return;
        }
        var match = new ObjectValue
        {
            [MatchStats.MODE] = new IntegerValue(outcome.Mode),
            [MatchStats.MAP] = new IntegerValue(outcome.Map),
            [MatchStats.WON] = Flag(outcome.Result == MatchResult.Win),
            [MatchStats.MVP] = Flag(outcome.IsMvp),
            [MatchStats.PLACE] = new IntegerValue(outcome.Place),
        };
        foreach (var (name, value) in outcome.Statistics)
            match[name] = new IntegerValue(value);
        var player = new ObjectValue { [kFinished] = new IntegerValue(1), [kTrophies] = new IntegerValue(trophies) };
        if (game.ChosenHero is { Length: > 0 } hero)
            player[kHero] = new StringValue(hero);
        Count(game, match, player, now);

        static IntegerValue Flag(bool isSet) => new(isSet ? 1 : 0);
    }

    /// <summary>Counts what the player has done in the menus since the last call.</summary>
    public void CountDone(GameRecord game, long now)
    {
        if (game.Done.Count == 0)
            return;
        var player = new ObjectValue();
        foreach (var (name, count) in game.Done)
            player[name] = new IntegerValue(count);
        game.Done.Clear();
        Count(game, match: new ObjectValue(), player, now);
    }

    void Count(GameRecord game, ObjectValue match, ObjectValue player, long now)
    {
        var statistics = new ObjectValue { [kInMatch] = match, [kByPlayer] = player };
        foreach (var mission in game.Missions.Where(mission => mission.Ends > now && mission.Value < mission.Target))
        {
            int missing = mission.Target - mission.Value;
            mission.Value += Math.Min(missing, Gain(mission, statistics));
        }
    }

    /// <summary>How much a mission advances. A goal that can't be evaluated adds nothing, and doesn't stop the others.</summary>
    int Gain(MissionProgress mission, ObjectValue statistics)
    {
        if (_compiled.GetOrAdd((mission.Goal, mission.Target), CompileGoal) is not { } goal)
            return 0;
        try
        {
            if (_evaluator.Evaluate(statistics, goal.Condition).Raw is not true)
                return 0;
            return Math.Max(0, Conversion.ToInt32(_evaluator.Evaluate(statistics, goal.IncrementBy)));
        }
        catch (Exception e) when (e is EvaluationException or InvalidCastException or FormatException or OverflowException)
        {
            return 0;
        }
    }

    (Node, Node)? CompileGoal((string Goal, int Target) mission)
    {
        if (!rules.Pool.TryGetValue(mission.Goal, out var goal))
            return null;
        try
        {
            var condition = JsonConditionParser.Compile(WithTarget(mission.Target, goal.Condition));
            var incrementBy = JsonConditionParser.Compile(WithTarget(mission.Target, goal.IncrementBy));
            return (condition, incrementBy);
        }
        catch (ParsingException)
        {
            return null;
        }
    }
}
