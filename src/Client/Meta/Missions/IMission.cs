using Api;
using Conditions;
using Node = Conditions.Nodes.Node;

namespace VelMora.Core;

/// <summary>A goal of the player, with how far he has come.</summary>
public interface IMission
{
    string id { get; }
    string type { get; }
    string title { get; }
    int tier { get; }
    int currentValue { get; }
    int targetValue { get; }
    bool isCompleted { get; }

    /// <summary>How often the target has been reached: 0 until then.</summary>
    float completionPercent { get; }
    long expiryTimeStamp { get; }
    IReadOnlyList<string> tags { get; }
    IReadOnlyList<Reward> rewards { get; }

    /// <summary>It has been paid.</summary>
    bool isRewarded { get; set; }

    /// <summary>It has progress of which the backend has not heard.</summary>
    bool canSync { get; set; }

    /// <summary>Pays only who has the golden pass.</summary>
    bool IsGolden { get; }

    /// <summary>Whether something counts for this mission; null while it hasn't been read, or can't be.</summary>
    Node? evaluateCondition { get; }

    /// <summary>By how much it counts.</summary>
    Node? incrementBy { get; }

    /// <summary>What it is to look like.</summary>
    MissionData GetMissionData();

    /// <summary>Reads both expressions, if that has not been done.</summary>
    void CompileDSL();

    /// <summary>Takes over what an earlier copy of this mission has read already.</summary>
    void CopyDSLNodes(IMission other);

    /// <summary>A mission whose expressions make no sense stands still, and no other one with it.</summary>
    void Evaluate(ObjectEvaluator evaluator, ObjectValue stats);
    PlayerMissionUpdate ToUpdate();
}
