namespace Quorrels.AI;

/// <summary>Notes the way on which he leaves his base.</summary>
public sealed class NodeSetOpeningRoute : TreeTask
{
    public SharedPwInputController controller = new();
    public SharedVector2List route = new();

    public override void OnStart() => route.Value = [.. controller.Value!.Bot.AIBrainPatrolPath];
}
