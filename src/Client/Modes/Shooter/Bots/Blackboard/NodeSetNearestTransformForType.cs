using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Finds the nearest enemy, friend, or friend who is down; there may be none.</summary>
public sealed class NodeSetNearestTransformForType : TreeTask
{
    const float kSight = 25;

    public FindMode findMode;
    public SharedPwInputControllerList pyInputControllerList = new();
    public SharedPwInputController currentInputController = new();
    public SharedPwInputController nearestFoundController = new();
    public SharedVariable<Node?> nearestFoundTransform = new();

    public enum FindMode { Enemy, Ally, KnockedDownAlly }

    public override void OnStart()
    {
        var me = currentInputController.Value!;
        (PWInputController? found, float nearest) = (null, float.MaxValue);
        foreach (var other in pyInputControllerList.Value)
            if (other != me && other.IsAlive() && Distance(me, other) is var distance && distance < nearest && Fits(me, other))
                (found, nearest) = (other, distance);
        (nearestFoundController.Value, nearestFoundTransform.Value) = (found, found?.Node);
    }

    /// <summary>The human of his squad counts as half as far, and between squads so does a human out of sight: the fight shall come to him.</summary>
    static float Distance(PWInputController me, PWInputController other)
    {
        float distance = Vector2.Distance(other.Node.WorldPosition, me.Node.WorldPosition);
        if (other == me.Bot.AISecondaryTarget) return distance / 2;
        bool lures = distance > kSight && !other.Player.IsBot() && GameManager.GetInstance().IsSquadBRGameMode();
        return lures ? MathF.Max(kSight, distance / 2) : distance;
    }

    bool Fits(PWInputController me, PWInputController other) =>
        other.IsInPlay && me.IsAllyOf(other) == (findMode != FindMode.Enemy) && (findMode != FindMode.KnockedDownAlly || other.Actor.IsDown());
}
