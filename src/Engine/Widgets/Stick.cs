using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A stick to steer or aim with, held by a finger, the keys or a mouse button alike; only fingers see and touch it.</summary>
public class Stick : Graphic
{
    enum Hand { None, Finger, Keys, Mouse }

    // what a resting finger does by itself is no drag
    const float kTouched = 0.05f;

    static readonly List<Stick> sShown = [];

    Hand mHand;
    bool mWasDragged, mIsPast;
    Pointer? mFinger;
    Node? mKnob;

    public Vector2 Value { get; private set; }

    public bool IsHeldByMouse => mHand == Hand.Mouse;

    /// <summary>What the finger moves; without one the stick draws itself.</summary>
    public Node? Knob { get => mKnob; set { mKnob = value; PlaceKnob(); } }

    /// <summary>How far it must be pushed to count; 0: every push does.</summary>
    public float Threshold { get; set; }

    /// <summary>It jumps below the finger that presses it.</summary>
    public bool Floating { get; set; }

    public bool Continuous { get; set; }
    public bool Keys { get; set; }

    /// <summary>1 is the left button, 2 the right one.</summary>
    public int Mouse { get; set; }

    /// <summary>Where the mouse points from; none: the middle of the canvas.</summary>
    public Node? MouseCenter { get; set; }

    public Action<StickAct>? Acted { get; set; }
    public Action<Vector2>? Moved { get; set; }

    /// <summary>Lets it go as if the finger was lifted.</summary>
    public void Release()
    {
        if (mHand == Hand.None) return;
        var (isPast, wasDragged) = (mIsPast, mWasDragged);
        (mHand, mFinger, mIsPast, mWasDragged) = (Hand.None, null, false, false);
        // the value stays until all know: they shoot where it points
        Safely.Call(Acted, Threshold > 0 ? StickAct.ShootStopped : StickAct.Stopped);
        if (Threshold > 0 && wasDragged) Safely.Call(Acted, isPast ? StickAct.ReleasedPast : StickAct.ReleasedBelow);
        if (mHand != Hand.None) return;
        Node.Nudge = default;
        Put(default);
    }

    /// <summary>Puts the knob back to the middle and tells nobody.</summary>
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
        var own = knob.Size * (size.X / @base.Size.X);
        var middle = size / 2 + new Vector2(Value.X, -Value.Y) * (Radius - own.X / 2);
        painter.Show(knob, SKRect.Create(middle.X - own.X / 2, middle.Y - own.Y / 2, own.X, own.Y), Color);
    }

    float Radius => Math.Max(1, Rect.Size.X / 2);
    Vector2 Middle => Node.ToWorld(Rect.Size * (new Vector2(0.5f) - Rect.Pivot));

    /// <summary>Reads keys and mouse, and reports what is held on: called once a frame, before the game's own work.</summary>
    internal static void PollAll()
    {
        for (var i = sShown.Count - 1; i >= 0; i--)
        {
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
        if (mHand == Hand.Finger || !PlayedBy.Touch) return;
        Release();
        if (Floating) Node.Nudge = Node.Parent is { } parent ? parent.ToLocal(p.Position) - parent.ToLocal(Middle) : default;
        mFinger = p;
        Hold(Hand.Finger, ValueAt(p.Position, Middle));
    }

    protected override void OnDrag(Pointer p)
    {
        if (mHand == Hand.Finger && p == mFinger) Hold(Hand.Finger, ValueAt(p.Position, Middle));
    }

    protected override void OnPointerUp(Pointer p)
    {
        if (mHand == Hand.Finger && p == mFinger) Release();
    }

    void Poll()
    {
        if (mHand != Hand.Finger)
        {
            var axes = Keys ? new Vector2(Engine.Keys.Axis("Horizontal"), Engine.Keys.Axis("Vertical")) : default;
            if (axes != default) Hold(Hand.Keys, Vector2.Normalize(axes));
            else if (Mouse > 0 && PointerInput.IsHeldOutside(Mouse - 1)) Hold(Hand.Mouse, ValueAt(Pointer.Main.Position, MousePoint));
            else Release();
        }
        if (mIsPast && Continuous) Safely.Call(Acted, StickAct.HeldPast);
    }

    Vector2 MousePoint
    {
        get
        {
            if (!MouseCenter.IsAlive()) return Screen.Size / 2;
            return MouseCenter.Rect == null && Camera.Main is { } camera ? camera.ToScreen(MouseCenter.WorldPosition) : MouseCenter.WorldPosition;
        }
    }

    Vector2 ValueAt(Vector2 pointer, Vector2 from) =>
        ((pointer - from) / (Radius * Math.Max(0.01f, Math.Abs(Node.WorldScale.X)))).AtMostOne();

    void Hold(Hand hand, Vector2 value)
    {
        var isNew = mHand == Hand.None;
        mHand = hand;
        if (isNew) Safely.Call(Acted, Threshold > 0 ? StickAct.ShootStarted : StickAct.Pressed);
        if (mHand == Hand.None) return;
        Put(value);
        mWasDragged |= value.Length() > kTouched;
        var isPast = Threshold > 0 && value.Length() >= Threshold;
        if (isPast == mIsPast) return;
        mIsPast = isPast;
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
        if (mKnob.IsAlive() && mKnob.Rect is { } rect && Node?.Rect != null) rect.Position = Value * Radius;
    }
}
