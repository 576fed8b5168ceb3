using Engine;

namespace Arena;

/// <summary>Runs its part, and then fails for some time without running it again.</summary>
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
