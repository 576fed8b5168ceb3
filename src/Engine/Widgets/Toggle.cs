using SkiaSharp;

namespace Engine;

/// <summary>A switch that is on or off.</summary>
public class Toggle : Graphic
{
    const float kMoveTime = 0.12f;

    // How far the knob extends beyond the strip on each side.
    const float kKnobOverhang = 2;

    // Distance of the signs' centres from the ends, as a share of the height.
    const float kSignShare = 0.52f;

    // Height of a toggle in which the signs keep the size of their images.
    const float kSignScaleHeight = 58;

    readonly SurfacePart mOn = new(), mOff = new();
    bool mIsOn;
    ToggleGroup? mGroup;
    Node? mOnLook;
    Tween? mMoving;

    public bool IsOn { get => mIsOn; set => Set(value, silently: false); }
    public bool Interactable { get; set; } = true;

    /// <summary>A node that is visible only while the toggle is on. Without one, the toggle draws a switch.</summary>
    public Node? OnLook { get => mOnLook; set { mOnLook = value; ShowState(moves: false); } }

    public ToggleGroup? Group
    {
        get => mGroup;
        set
        {
            if (mGroup == value) return;
            mGroup?.Leave(this);
            mGroup = value;
            mGroup?.Join(this);
        }
    }

    public Action<bool>? Changed { get; set; }

    public void SetSilently(bool on) => Set(on, silently: true);

    internal override bool IsShown => true;

    /// <summary>Position of the knob: 0 is off, 1 is on.</summary>
    internal float KnobShare { get; private set; }

    internal override void SwitchedOn()
    {
        base.SwitchedOn();
        ShowState(moves: false);
    }

    internal override void Freed()
    {
        base.Freed();
        mGroup?.Leave(this);
    }

    /// <summary>Room for the knob and the outline of the strip, with a margin.</summary>
    internal override float Overhang => 8;

    internal override void Paint(Painter painter)
    {
        if (mOnLook != null) return;
        float width = painter.Size.X;
        float height = painter.Size.Y;
        var color = Interactable ? Color : Color with { A = Color.A * 0.6f };
        var strip = new SKRect(0, 0, width, height);
        if (KnobShare < 1) mOff.Paint(painter, "toggle-off", strip, color);
        if (KnobShare > 0) mOn.Paint(painter, "toggle-on", strip, color with { A = color.A * KnobShare });
        PaintSign(painter, "toggle_check", height * kSignShare, color with { A = color.A * KnobShare });
        PaintSign(painter, "toggle_cross", width - height * kSignShare, color with { A = color.A * (1 - KnobShare) });
        var knobSize = height + 2 * kKnobOverhang;
        var left = (width - height) * KnobShare - kKnobOverhang;
        if (Content.Get<Sprite>("knob") is { } sprite) painter.Show(sprite, SKRect.Create(left, -kKnobOverhang, knobSize, knobSize), color);
    }

    protected override void OnPointerClick(Pointer p)
    {
        if (!Interactable || !FadeGroup.IsInteractable(Node)) return;
        if (mIsOn && mGroup is { AllowNone: false }) return;
        IsOn = !mIsOn;
    }

    void Set(bool on, bool silently)
    {
        if (mIsOn == on) return;
        mIsOn = on;
        ShowState(moves: true);
        if (on) mGroup?.TurnOffOthers(this, silently);
        if (!silently) Safely.Call(Changed, on);
    }

    void ShowState(bool moves)
    {
        if (mOnLook.IsAlive()) mOnLook.Active = mIsOn;
        mMoving?.Stop();
        var goal = mIsOn ? 1 : 0;
        if (moves && Node is { IsActive: true }) mMoving = Tween.Value(this, KnobShare, goal, kMoveTime, share => KnobShare = share).InAppTime();
        else KnobShare = goal;
    }

    static void PaintSign(Painter painter, string name, float middle, Color color)
    {
        if (color.A <= 0 || Content.Get<Sprite>(name) is not { } sign) return;
        var scale = painter.Size.Y / kSignScaleHeight;
        var size = sign.Size * scale;
        painter.Show(sign, SKRect.Create(middle - size.X / 2, painter.Size.Y / 2 - size.Y / 2, size.X, size.Y), color);
    }
}
