using Engine;

namespace Arena;

/// <summary>Lets some time pass.</summary>
public sealed class WaitTask : TreeTask
{
    double mUntil;

    public float Seconds { get; set; } = 1;
    /// <summary>Up to this much more, by chance.</summary>
    public float More { get; set; }
    /// <summary>Or up to this long in all.</summary>
    public float UpTo { get; set; }

    public override void OnStart() => mUntil = Clock.Now + Seconds + App.Random.NextSingle() * MathF.Max(More, UpTo - Seconds);

    public override TreeStatus OnUpdate() => Clock.Now < mUntil ? TreeStatus.Running : TreeStatus.Success;
}
