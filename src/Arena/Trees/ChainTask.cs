namespace Arena;

/// <summary>Base class for tasks that run one child task after the other, until one of them ends the chain.</summary>
public abstract class ChainTask : TreeGroup
{
    int mCurrent;

    /// <summary>If true, each tick runs the child tasks before the current one again, so that something more urgent can interrupt it.</summary>
    public bool Watch { get; set; }

    /// <summary>Result of a child task after which the next one runs.</summary>
    protected abstract TreeStatus GoesOnWith { get; }

    public override void OnStart() => mCurrent = 0;

    public override TreeStatus OnUpdate()
    {
        for (int i = Watch ? 0 : mCurrent; i < Children.Count; i++)
        {
            var status = Children[i].Tick();
            if (status == GoesOnWith) continue;
            // A later child task may have run until now. It is interrupted.
            for (int later = i + 1; later < Children.Count; later++) Children[later].End();
            mCurrent = i;
            return status;
        }
        return GoesOnWith;
    }
}
