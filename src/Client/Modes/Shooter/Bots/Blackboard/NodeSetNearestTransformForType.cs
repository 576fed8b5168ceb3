using Client;
using Protocol.Rooms;

namespace Quorrels.AI;

/// <summary>Finds the nearest enemy, ally or downed ally, but prefers some human players who are farther away. Stores null if there is none.</summary>
public sealed class NodeSetNearestTransformForType : TreeTask
{
    const float kSightDistance = 25;

    public FindMode findMode;
    public SharedPwInputControllerList pyInputControllerList = new();
    public SharedPwInputController currentInputController = new();
    public SharedPwInputController nearestFoundController = new();
    public SharedVariable<Node?> nearestFoundTransform = new();

    public enum FindMode { Enemy, Ally, KnockedDownAlly }

    public override void OnStart()
    {
        var me = currentInputController.Value!;
        PWInputController? found = null;
        float nearest = float.MaxValue;
        foreach (var other in pyInputControllerList.Value)
        {
            if (other == me || !other.IsAlive()) continue;
            float distance = PerceivedDistance(me, other);
            if (distance >= nearest || !Fits(me, other)) continue;
            found = other;
            nearest = distance;
        }
        nearestFoundController.Value = found;
        nearestFoundTransform.Value = found?.Node;
    }

    /// <summary>The distance by which the bot compares characters. Players whom it prefers seem nearer than they are.</summary>
    static float PerceivedDistance(PWInputController me, PWInputController other)
    {
        float distance = Vector2.Distance(other.Node.WorldPosition, me.Node.WorldPosition);
        bool isFollowed = other == me.Bot.AISecondaryTarget;
        if (isFollowed) return distance / 2;
        bool isInSight = distance <= kSightDistance;
        if (isInSight) return distance;
        // In a squad battle royale, the bots look for human players, so that the fight comes to them.
        bool attractsBots = !other.Player.IsBot() && GameManager.GetInstance().IsSquadBRGameMode();
        if (!attractsBots) return distance;
        // Nobody out of sight seems nearer than those in sight.
        return MathF.Max(kSightDistance, distance / 2);
    }

    bool Fits(PWInputController me, PWInputController other)
    {
        if (!other.IsInPlay) return false;
        return findMode switch
        {
            FindMode.Enemy => !me.IsAllyOf(other),
            FindMode.KnockedDownAlly => me.IsAllyOf(other) && other.Actor.IsDown(),
            _ => me.IsAllyOf(other),
        };
    }
}
