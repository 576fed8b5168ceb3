namespace Arena;

/// <summary>Runs its parts in their order until one succeeds.</summary>
public sealed class SelectorTask : ChainTask
{
    protected override TreeStatus GoesOnWith => TreeStatus.Failure;
}
