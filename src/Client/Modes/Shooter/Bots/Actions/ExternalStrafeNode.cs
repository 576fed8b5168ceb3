using Client;

namespace Quorrels.AI;

/// <summary>Keeps a bot strafing in every frame, even if its behaviour tree runs less often.</summary>
public sealed class ExternalStrafeNode : Component
{
    public NodeStrafeAction? StrafeAction { get; set; }

    protected override void OnFrame() => StrafeAction?.UpdateStrafe();

    protected override void OnStep() => StrafeAction?.FixedUpdateStrafe();
}
