namespace Arena;

/// <summary>Runs all child tasks at once. Succeeds when all have succeeded, and fails with the first that fails.</summary>
public sealed class ParallelTask : TreeGroup
{
    readonly HashSet<TreeTask> mDone = [];

    /// <summary>If true, one child task that succeeds is enough, and the others aren't waited for.</summary>
    public bool First { get; set; }

    public override void OnStart() => mDone.Clear();

    public override TreeStatus OnUpdate()
    {
        foreach (var child in Children)
        {
            if (mDone.Contains(child)) continue;
            var status = child.Tick();
            if (status == TreeStatus.Failure) return TreeStatus.Failure;
            if (status != TreeStatus.Success) continue;
            if (First) return TreeStatus.Success;
            mDone.Add(child);
        }
        return mDone.Count == Children.Count ? TreeStatus.Success : TreeStatus.Running;
    }
}
