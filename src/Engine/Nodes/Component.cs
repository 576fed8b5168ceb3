using System.Collections;

namespace Engine;

/// <summary>Base class for what a node can do or show. Its life: created, enabled, first frame, every frame, disabled, destroyed.</summary>
public abstract class Component
{
    static readonly CancellationToken sCancelled = new(canceled: true);

    /// <summary>Places of the component in the stage's lists of components that are called in every frame or step.</summary>
    internal CallSlots ListSlots;
    internal readonly ComponentKind Kind;
    bool mEnabled = true;
    bool mCreated;
    CancellationTokenSource? mGone;
    List<Routine>? mRoutines;
    List<ScheduledCall>? mCalls;

    protected Component() => Kind = ComponentKind.Of(GetType());

    public Node Node { get; internal set; } = null!;
    public Rect Rect => Node.Rect!;

    public bool Enabled
    {
        get => mEnabled;
        set
        {
            if (mEnabled == value) return;
            mEnabled = value;
            if (Kind.IsDrawn) Stage.Changed();
            RefreshState();
        }
    }

    /// <summary>Cancelled when the component is destroyed.</summary>
    public CancellationToken Gone
    {
        get
        {
            if (IsDestroyed) return sCancelled;
            mGone ??= new CancellationTokenSource();
            return mGone.Token;
        }
    }

    /// <summary>True while the component is enabled on an active node. Already true during <see cref="OnEnabled"/>.</summary>
    internal bool IsLive { get; private set; }
    internal bool HadFirstFrame { get; private set; }
    internal bool IsEnding { get; private set; }
    internal bool IsDestroyed { get; private set; }

    public void Destroy()
    {
        if (IsEnding) return;
        End();
        Node.Forget(this);
        Finish();
    }

    // Callbacks. An exception in one is logged and doesn't affect the others.
    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnFirstFrame() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    protected virtual void OnStep() { }
    protected virtual void OnDisabled() { }
    protected virtual void OnDestroyed() { }
    protected virtual void OnPaused(bool paused) { }
    protected virtual void OnQuit() { }

    protected virtual void OnPointerEnter(Pointer p) { }
    protected virtual void OnPointerExit(Pointer p) { }
    protected virtual void OnPointerDown(Pointer p) { }
    protected virtual void OnPointerUp(Pointer p) { }
    protected virtual void OnPointerClick(Pointer p) { }
    protected virtual void OnDragStart(Pointer p) { }
    protected virtual void OnDrag(Pointer p) { }
    protected virtual void OnDragEnd(Pointer p) { }
    protected virtual void OnDrop(Pointer p) { }

    protected virtual void OnTriggerEnter(Collider other) { }
    protected virtual void OnTriggerStay(Collider other) { }
    protected virtual void OnTriggerLeave(Collider other) { }
    protected virtual void OnHit(Collider other) { }
    protected virtual void OnHitStay(Collider other) { }
    protected virtual void OnHitEnd(Collider other) { }

    // For the engine's own components, so that classes of the game may override the callbacks above without calling the base.
    internal virtual void SwitchedOn() { }
    internal virtual void SwitchedOff() { }
    internal virtual void Freed() { }

    /// <summary>
    /// Starts a routine if the node is active. The first part runs at once. The routine ends when the node becomes inactive or the component is destroyed.
    /// </summary>
    public Routine Run(IEnumerator steps)
    {
        var routine = new Routine(this, steps);
        if (IsEnding || !Node.IsActive)
        {
            Log.Write($"{GetType().Name} on {Node?.Path}: a routine can't start on an inactive node");
            return routine;
        }
        (mRoutines ??= []).Add(routine);
        Routines.Start(routine);
        return routine;
    }

    public void Stop(Routine? routine) => routine?.Stop();

    public void StopRoutines()
    {
        // Each routine leaves the list when it stops.
        while (mRoutines is { Count: > 0 }) mRoutines[^1].Stop();
    }

    /// <summary>
    /// Schedules a call after some seconds of game time and, if <paramref name="every"/> is above 0, repeats it at that interval. This also works while the
    /// node is inactive.
    /// </summary>
    public void Schedule(Action call, float after, float every = 0)
    {
        if (IsEnding) return;
        mCalls ??= [];
        mCalls.Add(ScheduledCalls.Add(this, call, after, every));
    }

    /// <summary>Cancels the scheduled calls of one method, or all if none is given.</summary>
    public void Unschedule(Action? call = null)
    {
        if (mCalls is null) return;
        for (var i = mCalls.Count - 1; i >= 0; i--)
        {
            if (call is not null && mCalls[i].Call != call) continue;
            mCalls[i].IsOver = true;
            mCalls.RemoveAt(i);
        }
    }

    internal void Forget(Routine routine) => mRoutines?.Remove(routine);
    internal void Forget(ScheduledCall call) => mCalls?.Remove(call);

    internal void Create()
    {
        if (mCreated || IsEnding || !Node.IsActive) return;
        mCreated = true;
        try { OnCreated(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    /// <summary>Updates <see cref="IsLive"/> and, if it has changed, calls <see cref="OnEnabled"/> or <see cref="OnDisabled"/>.</summary>
    internal void RefreshState()
    {
        var on = mCreated && mEnabled && !IsEnding && Node.IsActive;
        if (on == IsLive) return;
        IsLive = on;
        try
        {
            if (on)
            {
                Stage.Register(this);
                SwitchedOn();
                OnEnabled();
            }
            else
            {
                Stage.Unregister(this);
                try { OnDisabled(); }
                finally { SwitchedOff(); }
            }
        }
        catch (Exception error) { Log.Error(error, this); }
    }

    /// <summary>First half of destroying: stops routines and scheduled calls, and disables the component.</summary>
    internal void End()
    {
        IsEnding = true;
        StopRoutines();
        Unschedule();
        RefreshState();
    }

    /// <summary>Second half of destroying: calls <see cref="OnDestroyed"/> if the component was created, and cancels <see cref="Gone"/>.</summary>
    internal void Finish()
    {
        if (IsDestroyed) return;
        if (mCreated)
        {
            try { OnDestroyed(); }
            catch (Exception error) { Log.Error(error, this); }
        }
        try { Freed(); }
        catch (Exception error) { Log.Error(error, this); }
        IsDestroyed = true;
        try { mGone?.Cancel(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void CallFirstFrame()
    {
        if (!IsLive || HadFirstFrame) return;
        HadFirstFrame = true;
        try { OnFirstFrame(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void CallFrame()
    {
        try { OnFrame(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void CallLateFrame()
    {
        try { OnLateFrame(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void CallStep()
    {
        try { OnStep(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void CallPaused(bool paused)
    {
        try { OnPaused(paused); }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void CallQuit()
    {
        try { OnQuit(); }
        catch (Exception error) { Log.Error(error, this); }
    }

    /// <summary>Whether the class of the component overrides at least one of the callbacks.</summary>
    internal bool Overrides(Callbacks callbacks) => (Kind.Overrides & callbacks) != 0;

    internal void Call(Callbacks callback, Pointer pointer)
    {
        try
        {
            switch (callback)
            {
                case Callbacks.PointerEnter: OnPointerEnter(pointer); break;
                case Callbacks.PointerExit: OnPointerExit(pointer); break;
                case Callbacks.PointerDown: OnPointerDown(pointer); break;
                case Callbacks.PointerUp: OnPointerUp(pointer); break;
                case Callbacks.PointerClick: OnPointerClick(pointer); break;
                case Callbacks.DragStart: OnDragStart(pointer); break;
                case Callbacks.Drag: OnDrag(pointer); break;
                case Callbacks.DragEnd: OnDragEnd(pointer); break;
                case Callbacks.Drop: OnDrop(pointer); break;
                default: throw new ArgumentOutOfRangeException(nameof(callback));
            }
        }
        catch (Exception error) { Log.Error(error, this); }
    }

    internal void Call(Callbacks callback, Collider other)
    {
        try
        {
            switch (callback)
            {
                case Callbacks.TriggerEnter: OnTriggerEnter(other); break;
                case Callbacks.TriggerStay: OnTriggerStay(other); break;
                case Callbacks.TriggerLeave: OnTriggerLeave(other); break;
                case Callbacks.Hit: OnHit(other); break;
                case Callbacks.HitStay: OnHitStay(other); break;
                case Callbacks.HitEnd: OnHitEnd(other); break;
                default: throw new ArgumentOutOfRangeException(nameof(callback));
            }
        }
        catch (Exception error) { Log.Error(error, this); }
    }
}
