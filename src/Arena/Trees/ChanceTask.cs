using Engine;

namespace Arena;

/// <summary>Decides at random whether to run its child task or to fail. Without a child task, it succeeds or fails at random.</summary>
public sealed class ChanceTask : TreeGroup
{
    bool mIsChosen;

    /// <summary>Probability that the child task runs or, without one, that this task succeeds: from 0 (never) to 1 (always).</summary>
    public float Share { get; set; } = 0.5f;

    public override void OnStart() => mIsChosen = App.Random.NextSingle() < Share;

    public override TreeStatus OnUpdate()
    {
        if (!mIsChosen) return TreeStatus.Failure;
        return Children.Count == 0 ? TreeStatus.Success : Children[0].Tick();
    }
}
