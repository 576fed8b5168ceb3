namespace Quorrels.AI;

/// <summary>Stores the route on which the bot leaves its base.</summary>
public sealed class NodeSetOpeningRoute : TreeTask
{
    public SharedPwInputController controller = new();
    public SharedVector2List route = new();

    public override void OnStart() => route.Value = [.. controller.Value!.Bot.AIBrainPatrolPath];
}
