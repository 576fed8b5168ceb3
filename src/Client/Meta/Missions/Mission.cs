/*
 * Wraps the server's mission message and adds what the client needs: compiled expressions, a sync
 * mark and display data. Evaluate compiles the expressions if needed, tests the condition against
 * the statistics, calculates the increment and passes the new total to Reach. Reach writes it into
 * the wrapped message and sets canSync, so that ToUpdate can later report it.
 */
using Api;
using Conditions;
using Node = Conditions.Nodes.Node;

namespace VelMora.Core.Models;

/// <summary>A mission as sent by the server.</summary>
public sealed class Mission(PlayerMission mission) : IMission
{
    MissionData? missionData;

    public string id => mission.MissionId;
    public string type => mission.Type;
    public string title => mission.Name;
    public int tier => mission.Tier;
    public int currentValue => mission.CurrentValue;
    public int targetValue => mission.TargetValue;
    public bool isCompleted => currentValue >= targetValue;

    /// <summary>
    /// How many times the progress contains the whole target: 0 for all unfinished missions, at least 1 for finished ones. The missions are sorted by it, so
    /// that finished ones come first and the others keep their order.
    /// </summary>
    public float completionPercent
    {
        get
        {
            // Avoids a division by zero. Such a mission still counts as completed when its
            // progress is 0 or more.
            if (targetValue == 0) return 0;
            // Integer division drops the fraction: with a target of 10, progress 9 gives 0 and
            // progress 10 gives 1.
            int wholeTargets = currentValue / targetValue;
            return wholeTargets;
        }
    }

    public IReadOnlyList<string> tags => mission.Tags;
    public IReadOnlyList<Reward> rewards => mission.Rewards;
    public bool IsGolden => type.Contains("golden", StringComparison.Ordinal);
    public long expiryTimeStamp => mission.ValidTill;

    public bool isRewarded
    {
        get => mission.IsRewarded;
        set => mission.IsRewarded = value;
    }

    public bool canSync { get; set; }
    public Node? evaluateCondition { get; private set; }
    public Node? incrementBy { get; private set; }

    /// <summary>
    /// Parsed on the first call and then kept. Missing data or an icon that isn't a string gives an
    /// empty name.
    /// </summary>
    public MissionData GetMissionData() =>
        missionData ??= new(Protocol.Json.ReadObject(mission.DataAsJson)?.GetValueOrDefault("icon") as string ?? "");

    /// <summary>
    /// Sends the total progress, not the increase since the last update.
    /// </summary>
    public PlayerMissionUpdate ToUpdate() => new()
    {
        MissionId = id,
        UniqueToken = mission.UniqueToken,
        DataAsJson = mission.DataAsJson,
        CurrentValue = currentValue,
    };

    /// <summary>Raises the progress, at most to the target. A lower value is ignored.</summary>
    public void Reach(int value)
    {
        // With a target of 10 and progress 8, a value of 12 stores 10, while 8 or less changes
        // nothing and leaves canSync as it was.
        int reached = Math.Min(value, targetValue);
        if (reached <= currentValue) return;
        mission.CurrentValue = reached;
        canSync = true;
    }

    public void CopyDSLNodes(IMission other)
    {
        evaluateCondition = other.evaluateCondition;
        incrementBy = other.incrementBy;
    }

    public void CompileDSL()
    {
        try
        {
            // Nodes that exist already, such as those from CopyDSLNodes, are kept. If the
            // condition can't be parsed, the increment isn't tried, and both stay null until the
            // next call tries again.
            evaluateCondition ??= JsonConditionParser.Compile(mission.ConditionAsJson);
            incrementBy ??= JsonConditionParser.Compile(mission.IncrementByAsJson);
        }
        catch (ParsingException)
        {
            Log.Once($"Mission {id} can't be read");
        }
    }

    public void Evaluate(ObjectEvaluator evaluator, ObjectValue stats)
    {
        CompileDSL();
        if (isCompleted || evaluateCondition == null || incrementBy == null) return;
        try
        {
            // Only a boolean true counts; a number or a string doesn't advance the mission.
            if (evaluator.Evaluate(stats, evaluateCondition).Raw is not true) return;
            int progress = Conversion.ToInt32(evaluator.Evaluate(stats, incrementBy));
            Reach(currentValue + progress);
        }
        catch (Exception e) when (e is EvaluationException or InvalidCastException or FormatException or OverflowException)
        {
            Log.Once($"Mission {id}: {e.Message}");
        }
    }
}
