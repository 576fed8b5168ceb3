using Client;

namespace Quorrels.AI;

/// <summary>Lets a bot's weapon follow its target between two thoughts.</summary>
public sealed class ExternalAimNode : Component
{
    public NodeAimOnTransform? _aimOnTransform { get; set; }

    protected override void OnFrame() => _aimOnTransform?.UpdateAim();
}
