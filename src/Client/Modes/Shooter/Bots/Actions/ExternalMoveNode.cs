using Client;

namespace Quorrels.AI;

/// <summary>Keeps a bot walking in every frame, even if its behaviour tree runs less often.</summary>
public sealed class ExternalMoveNode : Component
{
    public NodeMoveToPointNavmesh? moveNavmesh { get; set; }

    protected override void OnFrame() => moveNavmesh?.UpdateNode();
}
