using Engine;

namespace Arena;

/// <summary>Base class for the tasks of a behaviour tree, both actions and conditions.</summary>
public abstract class TreeTask
{
    static readonly List<TreeTask> sNone = [];

    internal TreeBinding[] Bindings { get; set; } = [];
    internal bool IsRunning { get; private set; }

    public Node Node => Tree.Node;
    public BehaviorTree Tree { get; internal set; } = null!;

    /// <summary>Called once, after the task and its child tasks have been read from the file.</summary>
    public virtual void OnAwake() { }

    public virtual void OnStart() { }
    public virtual TreeStatus OnUpdate() => TreeStatus.Success;
    public virtual void OnEnd() { }
    /// <summary>Called when the tree starts over.</summary>
    public virtual void OnReset() { }

    internal virtual List<TreeTask> Parts => sNone;

    internal TreeStatus Tick()
    {
        var status = TreeStatus.Failure;
        try
        {
            foreach (var binding in Bindings) binding.CopyTo(this);
            if (!IsRunning)
            {
                IsRunning = true;
                OnStart();
            }
            status = OnUpdate();
        }
        catch (Exception fault)
        {
            Log.Error(fault, $"{Tree.Data}: {GetType().Name}");
        }
        if (status != TreeStatus.Running) End();
        return status;
    }

    /// <summary>Ends the task and its child tasks, finished or not.</summary>
    internal void End()
    {
        if (!IsRunning) return;
        IsRunning = false;
        foreach (var part in Parts) part.End();
        try { OnEnd(); }
        catch (Exception fault) { Log.Error(fault, $"{Tree.Data}: {GetType().Name}"); }
    }

    internal void Reset()
    {
        foreach (var part in Parts) part.Reset();
        try { OnReset(); }
        catch (Exception fault) { Log.Error(fault, $"{Tree.Data}: {GetType().Name}"); }
    }
}
