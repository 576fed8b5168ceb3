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
            float distance = Distance(me, other);
            if (distance >= nearest || !Fits(me, other)) continue;
            found = other;
            nearest = distance;
        }
        nearestFoundController.Value = found;
        nearestFoundTransform.Value = found?.Node;
    }

    /// <summary>
    /// The distance by which the bot compares characters. For the player whom the bot follows it is halved. In a squad battle royale, other
    /// humans who are out of sight also seem nearer, but never as near as those in sight, so that the fight comes to them.
    /// </summary>
    static float Distance(PWInputController me, PWInputController other)
    {
        float distance = Vector2.Distance(other.Node.WorldPosition, me.Node.WorldPosition);
        if (other == me.Bot.AISecondaryTarget) return distance / 2;
        bool isLured = distance > kSightDistance && !other.Player.IsBot() && GameManager.GetInstance().IsSquadBRGameMode();
        return isLured ? MathF.Max(kSightDistance, distance / 2) : distance;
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
