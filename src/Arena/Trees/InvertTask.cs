namespace Arena;

/// <summary>Succeeds if its part fails, and fails if its part succeeds.</summary>
public sealed class InvertTask : TreeGroup
{
    public override TreeStatus OnUpdate()
    {
        if (Children.Count == 0) return TreeStatus.Failure;
        return Children[0].Tick() switch
        {
            TreeStatus.Success => TreeStatus.Failure,
            TreeStatus.Failure => TreeStatus.Success,
            _ => TreeStatus.Running,
        };
    }
}
