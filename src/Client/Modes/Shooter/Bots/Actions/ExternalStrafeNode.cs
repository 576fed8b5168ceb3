using Client;

namespace Quorrels.AI;

/// <summary>Lets a bot dodge on between two thoughts.</summary>
public sealed class ExternalStrafeNode : Component
{
    public NodeStrafeAction? StrafeAction { get; set; }

    protected override void OnFrame() => StrafeAction?.UpdateStrafe();

    protected override void OnStep() => StrafeAction?.FixedUpdateStrafe();
}
