namespace Arena;

/// <summary>Runs its child task and inverts the result: succeeds if the child fails, and fails if the child succeeds.</summary>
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
