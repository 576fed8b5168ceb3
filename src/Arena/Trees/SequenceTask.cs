namespace Arena;

/// <summary>Runs its child tasks in their order until one fails.</summary>
public sealed class SequenceTask : ChainTask
{
    protected override TreeStatus GoesOnWith => TreeStatus.Success;
}
