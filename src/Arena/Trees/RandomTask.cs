using Engine;

namespace Arena;

/// <summary>Runs one of its child tasks, chosen at random.</summary>
public sealed class RandomTask : TreeGroup
{
    int mChosen;

    public override void OnStart() => mChosen = App.Random.Next(Math.Max(1, Children.Count));

    public override TreeStatus OnUpdate() => Children.Count == 0 ? TreeStatus.Failure : Children[mChosen].Tick();
}
