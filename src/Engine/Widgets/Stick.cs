using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A joystick for moving or aiming, which a finger, keys or a mouse button can control. Only players who use touch see it.</summary>
public class Stick : Graphic
{
    /// <summary>What currently holds the joystick.</summary>
    enum Holder { None, Finger, Keys, Mouse }

    // Deflection beyond which the joystick counts as dragged.
    const float kMinDrag = 0.05f;

    static readonly List<Stick> sShown = [];

    Holder mHolder;
    bool mWasDragged, mIsPastThreshold;
    Pointer? mFinger;
    Node? mKnob;

    public Vector2 Value { get; private set; }

    public bool IsHeldByMouse => mHolder == Holder.Mouse;

    /// <summary>The node that serves as the knob. Without one the joystick draws its own.</summary>
    public Node? Knob { get => mKnob; set { mKnob = value; PlaceKnob(); } }

    /// <summary>Deflection, from 0 to 1, at which <see cref="StickAct.DraggedPast"/> is reported; 0 for a joystick without such a limit.</summary>
    public float Threshold { get; set; }

    /// <summary>True if the joystick moves to the finger that presses it.</summary>
    public bool Floating { get; set; }

    /// <summary>True to report <see cref="StickAct.HeldPast"/> in every frame while the joystick is held beyond its <see cref="Threshold"/>.</summary>
    public bool Continuous { get; set; }

    /// <summary>True if the arrow keys and WASD control the joystick.</summary>
    public bool Keys { get; set; }

    /// <summary>The mouse button that controls the joystick: 1 for left, 2 for right, 0 for none.</summary>
    public int Mouse { get; set; }

    /// <summary>The node from which the mouse aims; null for the centre of the canvas.</summary>
    public Node? MouseCenter { get; set; }

    public Action<StickAct>? Acted { get; set; }
    public Action<Vector2>? Moved { get; set; }

    /// <summary>Releases the joystick, as if the finger was lifted.</summary>
    public void Release()
    {
        if (mHolder == Holder.None) return;
        bool isPast = mIsPastThreshold;
        bool wasDragged = mWasDragged;
        mHolder = Holder.None;
        mFinger = null;
        mIsPastThreshold = false;
        mWasDragged = false;
        // The value is only reset after the handlers were called, since they shoot in its direction.
        Safely.Call(Acted, Shoots ? StickAct.ShootStopped : StickAct.Stopped);
        if (Shoots && wasDragged) Safely.Call(Acted, isPast ? StickAct.ReleasedPast : StickAct.ReleasedBelow);
        // A handler may have pressed the joystick again.
        if (mHolder != Holder.None) return;
        Node.Nudge = default;
        Put(default);
    }

    /// <summary>Moves the knob back to the centre without calling any handlers.</summary>
    public void Center()
    {
        Value = default;
        PlaceKnob();
    }

    internal override bool IsShown => PlayedBy.Touch;

    internal override void Paint(Painter painter)
    {
        var size = painter.Size;
        if (Content.Get<Sprite>("stick_base") is not { } @base) return;
        painter.Show(@base, new SKRect(0, 0, size.X, size.Y), Color);
        if (mKnob != null || Content.Get<Sprite>("stick_knob") is not { } knob) return;
        var knobSize = knob.Size * (size.X / @base.Size.X);
        var middle = size / 2 + new Vector2(Value.X, -Value.Y) * (Radius - knobSize.X / 2);
        painter.Show(knob, SKRect.Create(middle.X - knobSize.X / 2, middle.Y - knobSize.Y / 2, knobSize.X, knobSize.Y), Color);
    }

    /// <summary>True for a joystick with a threshold. It reports that it shoots, and not only that it is pressed.</summary>
    bool Shoots => Threshold > 0;

    float Radius => Math.Max(1, Rect.Size.X / 2);
    Vector2 Middle => Node.ToWorld(Rect.Size * (new Vector2(0.5f) - Rect.Pivot));

    /// <summary>Reads keys and mouse for the joysticks, and calls their handlers. Called once per frame, before <c>OnFrame</c>.</summary>
    internal static void PollAll()
    {
        for (var i = sShown.Count - 1; i >= 0; i--)
        {
            // A handler may have hidden some of the joysticks.
            if (i < sShown.Count) sShown[i].Poll();
        }
    }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        sShown.Add(this);
    }

    internal override void SwitchedOff()
    {
        base.SwitchedOff();
        sShown.Remove(this);
        Release();
    }

    protected override void OnPointerDown(Pointer p)
    {
        if (mHolder == Holder.Finger || !PlayedBy.Touch) return;
        Release();
        if (Floating) MoveMiddleTo(p.Position);
        mFinger = p;
        Hold(Holder.Finger, ValueAt(p.Position, Middle));
    }

    protected override void OnDrag(Pointer p)
    {
        if (mHolder == Holder.Finger && p == mFinger) Hold(Holder.Finger, ValueAt(p.Position, Middle));
    }

    protected override void OnPointerUp(Pointer p)
    {
        if (mHolder == Holder.Finger && p == mFinger) Release();
    }

    /// <summary>Moves the joystick so that its centre is at this point of the canvas, until it is released.</summary>
    void MoveMiddleTo(Vector2 point)
    {
        // The offset is measured in the parent's coordinates.
        if (Node.Parent is { } parent) Node.Nudge = parent.ToLocal(point) - parent.ToLocal(Middle);
        else Node.Nudge = default;
    }

    void Poll()
    {
        if (mHolder != Holder.Finger)
        {
            var axes = Keys ? new Vector2(Engine.Keys.Axis("Horizontal"), Engine.Keys.Axis("Vertical")) : default;
            // PointerInput counts the mouse buttons from 0. A press on the interface doesn't control the joystick.
            bool isMouseHeld = Mouse > 0 && PointerInput.IsHeldOutside(button: Mouse - 1);
            if (axes != default) Hold(Holder.Keys, Vector2.Normalize(axes));
            else if (isMouseHeld) Hold(Holder.Mouse, ValueAt(Pointer.Main.Position, MousePoint));
            else Release();
        }
        if (mIsPastThreshold && Continuous) Safely.Call(Acted, StickAct.HeldPast);
    }

    Vector2 MousePoint
    {
        get
        {
            if (!MouseCenter.IsAlive()) return Screen.Size / 2;
            var position = MouseCenter.WorldPosition;
            bool isInWorld = MouseCenter.Rect == null;
            return isInWorld && Camera.Main is { } camera ? camera.ToScreen(position) : position;
        }
    }

    Vector2 ValueAt(Vector2 pointer, Vector2 from)
    {
        float radiusOnCanvas = Radius * Math.Max(0.01f, Math.Abs(Node.WorldScale.X));
        return ((pointer - from) / radiusOnCanvas).AtMostOne();
    }

    void Hold(Holder holder, Vector2 value)
    {
        var isNew = mHolder == Holder.None;
        mHolder = holder;
        if (isNew) Safely.Call(Acted, Shoots ? StickAct.ShootStarted : StickAct.Pressed);
        // The handler may have released the joystick.
        if (mHolder == Holder.None) return;
        Put(value);
        mWasDragged |= value.Length() > kMinDrag;
        var isPast = Shoots && value.Length() >= Threshold;
        if (isPast == mIsPastThreshold) return;
        mIsPastThreshold = isPast;
        Safely.Call(Acted, isPast ? StickAct.DraggedPast : StickAct.DraggedBack);
    }

    void Put(Vector2 value)
    {
        if (Value == value) return;
        Value = value;
        PlaceKnob();
        Safely.Call(Moved, value);
    }

    void PlaceKnob()
    {
        if (mKnob.IsAlive() && mKnob.Rect is { } rect && Node.Rect != null) rect.Position = Value * Radius;
    }
}
