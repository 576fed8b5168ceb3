namespace Arena;

/// <summary>The first part that works.</summary>
public sealed class SelectorTask : ChainTask
{
    protected override TreeStatus GoesOnWith => TreeStatus.Failure;
}
