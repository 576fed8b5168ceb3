namespace Arena;

/// <summary>Does one part after the other until one of them ends the row.</summary>
public abstract class ChainTask : TreeGroup
{
    int mAt;

    /// <summary>Asks the parts before the running one again each time, so that something more urgent can interrupt it.</summary>
    public bool Watch { get; set; }

    /// <summary>With this result the next part gets its turn.</summary>
    protected abstract TreeStatus GoesOnWith { get; }

    public override void OnStart() => mAt = 0;

    public override TreeStatus OnUpdate()
    {
        for (int i = Watch ? 0 : mAt; i < Children.Count; i++)
        {
            var status = Children[i].Tick();
            if (status == GoesOnWith) continue;
            // the one that ran until now was interrupted
            for (int later = i + 1; later < Children.Count; later++) Children[later].End();
            mAt = i;
            return status;
        }
        return GoesOnWith;
    }
}
