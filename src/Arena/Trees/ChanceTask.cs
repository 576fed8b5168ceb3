using Engine;

namespace Arena;

/// <summary>Works, or does its part, only sometimes.</summary>
public sealed class ChanceTask : TreeGroup
{
    bool mDoes;

    /// <summary>0 never, 1 always.</summary>
    public float Share { get; set; } = 0.5f;

    public override void OnStart() => mDoes = App.Random.NextSingle() < Share;

    public override TreeStatus OnUpdate()
    {
        if (!mDoes) return TreeStatus.Failure;
        return Children.Count == 0 ? TreeStatus.Success : Children[0].Tick();
    }
}
