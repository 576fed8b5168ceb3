using Engine;

namespace Arena;

/// <summary>Runs its child task. Once that has finished, fails for <see cref="Seconds"/> before it runs the child again.</summary>
public sealed class CooldownTask : TreeGroup
{
    double mReadyAt;

    public float Seconds { get; set; } = 1;

    public override TreeStatus OnUpdate()
    {
        if (Clock.Now < mReadyAt || Children.Count == 0) return TreeStatus.Failure;
        var status = Children[0].Tick();
        if (status != TreeStatus.Running) mReadyAt = Clock.Now + Seconds;
        return status;
    }
}
