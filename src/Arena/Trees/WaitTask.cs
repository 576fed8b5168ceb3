using Engine;

namespace Arena;

public sealed class WaitTask : TreeTask
{
    double mUntil;

    public float Seconds { get; set; } = 1;
    /// <summary>Greatest number of seconds that are added at random.</summary>
    public float More { get; set; }
    /// <summary>Greatest number of seconds in total, which can be given in place of <see cref="More"/>.</summary>
    public float UpTo { get; set; }

    public override void OnStart() => mUntil = Clock.Now + Seconds + App.Random.NextSingle() * MathF.Max(More, UpTo - Seconds);

    public override TreeStatus OnUpdate() => Clock.Now < mUntil ? TreeStatus.Running : TreeStatus.Success;
}
