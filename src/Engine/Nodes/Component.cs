using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine;

public abstract class Component
{
    public Node Node { get; private set; } = null!;
    public Rect Rect { get; private set; } = null!;
    public bool Enabled { get; set; }
    public void Destroy() => throw new NotImplementedException();
    public CancellationToken Gone { get; private set; }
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
    public Routine Run(IEnumerator steps) => throw new NotImplementedException();
    public void Stop(Routine? routine) => throw new NotImplementedException();
    public void StopRoutines() => throw new NotImplementedException();
    public void Schedule(Action call, float after, float every = 0) => throw new NotImplementedException();
    public void Unschedule(Action? call = null) => throw new NotImplementedException();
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
}
