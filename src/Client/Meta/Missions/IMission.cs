using Api;
using Conditions;
using Node = Conditions.Nodes.Node;

namespace VelMora.Core;

/// <summary>A mission of the player, with its progress.</summary>
public interface IMission
{
    string id { get; }
    string type { get; }
    string title { get; }
    int tier { get; }
    int currentValue { get; }
    int targetValue { get; }
    bool isCompleted { get; }

    /// <summary>1 if the mission is completed, otherwise 0.</summary>
    float completionPercent { get; }

    /// <summary>When there will be new missions of this type, in seconds of the server's clock.</summary>
    long expiryTimeStamp { get; }
    IReadOnlyList<string> tags { get; }
    IReadOnlyList<Reward> rewards { get; }

    /// <summary>True once the reward has been paid.</summary>
    bool isRewarded { get; set; }

    /// <summary>True if the client has counted progress that it hasn't sent to the server yet.</summary>
    bool canSync { get; set; }

    /// <summary>True if only players with the golden pass get the reward.</summary>
    bool IsGolden { get; }

    /// <summary>Decides whether statistics count for the mission; null if the expression hasn't been compiled or is invalid.</summary>
    Node? evaluateCondition { get; }

    /// <summary>Calculates by how much the mission advances.</summary>
    Node? incrementBy { get; }

    /// <summary>How the mission is displayed.</summary>
    MissionData GetMissionData();

    /// <summary>Compiles <see cref="evaluateCondition"/> and <see cref="incrementBy"/>, unless that has been done already.</summary>
    void CompileDSL();

    /// <summary>Takes the compiled expressions of an earlier copy of the mission.</summary>
    void CopyDSLNodes(IMission other);

    /// <summary>Advances the mission if the statistics count for it. Invalid expressions are logged and don't affect other missions.</summary>
    void Evaluate(ObjectEvaluator evaluator, ObjectValue stats);
    PlayerMissionUpdate ToUpdate();
}
