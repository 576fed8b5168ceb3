using Client;

namespace Quorrels.AI;

/// <summary>Keeps a bot's weapon on its target in every frame, even if its behaviour tree runs less often.</summary>
public sealed class ExternalAimNode : Component
{
    public NodeAimOnTransform? _aimOnTransform { get; set; }

    protected override void OnFrame() => _aimOnTransform?.UpdateAim();
}
