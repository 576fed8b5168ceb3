namespace Arena;

/// <summary>Runs its child tasks in their order until one succeeds.</summary>
public sealed class SelectorTask : ChainTask
{
    protected override TreeStatus GoesOnWith => TreeStatus.Failure;
}
