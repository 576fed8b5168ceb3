namespace Quorrels.AI;

/// <summary>Stores the route that the bot takes after it has spawned.</summary>
public sealed class NodeSetOpeningRoute : TreeTask
{
    public SharedPwInputController controller = new();
    public SharedVector2List route = new();

    public override void OnStart() => route.Value = [.. controller.Value!.Bot.AIBrainPatrolPath];
}
