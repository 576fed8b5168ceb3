using Engine;

namespace Arena;

/// <summary>Does its part, and then fails for a while without asking it.</summary>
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
