using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Finds the nearest enemy, friend, or friend who is down; there may be none.</summary>
public sealed class NodeSetNearestTransformForType : TreeTask
{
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

    /// <summary>The human of his squad counts as half as far.</summary>
    static float Distance(PWInputController me, PWInputController other) =>
        Vector2.Distance(other.Node.WorldPosition, me.Node.WorldPosition) / (other == me.Bot.AISecondaryTarget ? 2 : 1);

    bool Fits(PWInputController me, PWInputController other) =>
        other.IsInPlay && me.IsAllyOf(other) == (findMode != FindMode.Enemy) && (findMode != FindMode.KnockedDownAlly || other.Actor.IsDown());
}
