namespace Arena;

/// <summary>Runs its child task repeatedly.</summary>
public sealed class RepeatTask : TreeGroup
{
    int mTimesRun;

    /// <summary>Number of times that the child task runs; 0 for no limit.</summary>
    public int Times { get; set; }
    /// <summary>If true, succeeds as soon as the child task fails.</summary>
    public bool UntilFailure { get; set; }

    public override void OnStart() => mTimesRun = 0;

    public override TreeStatus OnUpdate()
    {
        if (Children.Count == 0) return TreeStatus.Failure;
        var status = Children[0].Tick();
        if (status == TreeStatus.Running) return status;
        if (UntilFailure && status == TreeStatus.Failure) return TreeStatus.Success;
        mTimesRun++;
        return Times > 0 && mTimesRun >= Times ? TreeStatus.Success : TreeStatus.Running;
    }
}
