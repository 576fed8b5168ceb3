namespace Arena;

/// <summary>Does its part again and again.</summary>
public sealed class RepeatTask : TreeGroup
{
    int mRound;

    /// <summary>0: without end.</summary>
    public int Times { get; set; }
    /// <summary>Over when it fails.</summary>
    public bool UntilFailure { get; set; }

    public override void OnStart() => mRound = 0;

    public override TreeStatus OnUpdate()
    {
        if (Children.Count == 0) return TreeStatus.Failure;
        var status = Children[0].Tick();
        if (status == TreeStatus.Running) return status;
        if (UntilFailure && status == TreeStatus.Failure) return TreeStatus.Success;
        return Times > 0 && ++mRound >= Times ? TreeStatus.Success : TreeStatus.Running;
    }
}
