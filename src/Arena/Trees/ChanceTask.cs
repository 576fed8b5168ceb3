using Engine;

namespace Arena;

/// <summary>Runs its part only sometimes and fails otherwise. Without a part it succeeds or fails at random.</summary>
public sealed class ChanceTask : TreeGroup
{
    bool mIsChosen;

    /// <summary>Probability, from 0 (never) to 1 (always).</summary>
    public float Share { get; set; } = 0.5f;

    public override void OnStart() => mIsChosen = App.Random.NextSingle() < Share;

    public override TreeStatus OnUpdate()
    {
        if (!mIsChosen) return TreeStatus.Failure;
        return Children.Count == 0 ? TreeStatus.Success : Children[0].Tick();
    }
}
