using Client;

namespace Quorrels.AI;

/// <summary>Lets a bot walk on between two thoughts.</summary>
public sealed class ExternalMoveNode : Component
{
    public NodeMoveToPointNavmesh? moveNavmesh { get; set; }

    protected override void OnFrame() => moveNavmesh?.UpdateNode();
}
