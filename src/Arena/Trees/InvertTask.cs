namespace Arena;

/// <summary>Succeeds if its part fails, and fails if it succeeds.</summary>
public sealed class InvertTask : TreeGroup
{
    public override TreeStatus OnUpdate() => Children.Count == 0 ? TreeStatus.Failure : Children[0].Tick() switch
    {
        TreeStatus.Success => TreeStatus.Failure,
        TreeStatus.Failure => TreeStatus.Success,
        _ => TreeStatus.Running,
    };
}
