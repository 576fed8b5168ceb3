using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A bar that shows a value; with a knob it can be dragged.</summary>
public class Slider : Graphic
{
    // Height of the bar as a share of the knob's height.
    const float kBarShare = 30f / 56;
    const float kFillInset = 3;

    // Part of the bar's outline that lies outside the rectangle, with a margin.
    const float kOutlineOverhang = 6;

    readonly SurfacePart mTrack = new(), mFill = new();
    float mMin, mMax = 1, mValue, mWanted;
    bool mWhole, mKnob = true;

    public float Min { get => mMin; set { mMin = value; Set(mWanted, silently: true); } }
    public float Max { get => mMax; set { mMax = value; Set(mWanted, silently: true); } }
    public float Value { get => mValue; set => Set(value, silently: false); }
    public bool Whole { get => mWhole; set { mWhole = value; Set(mWanted, silently: true); } }

    /// <summary>True if there is a knob to drag. Without one the slider only shows its value, and lets the pointer through.</summary>
    public bool Knob { get => mKnob; set { mKnob = value; Touchable = value; } }

    public bool Interactable { get; set; } = true;

    /// <summary>Colour of the filled part: lime, sky, sun, blue or red.</summary>
    public string Style { get; set; } = "sky";

    public Action<float>? Changed { get; set; }

    public void SetSilently(float value) => Set(value, silently: true);

    internal override bool IsShown => true;

    /// <summary>How much of the bar is filled, 0 to 1.</summary>
    internal float Share => mMax > mMin ? Math.Clamp((mValue - mMin) / (mMax - mMin), 0, 1) : 0;

    /// <summary>Distance that the knob's centre keeps from the ends.</summary>
    float Inset => mKnob ? Rect.Size.Y / 2 : 0;

    internal override float Overhang => kOutlineOverhang;

    internal override void Paint(Painter painter)
    {
        float width = painter.Size.X;
        float height = painter.Size.Y;
        var color = Interactable ? Color : Color with { A = Color.A * 0.6f };
        float barHeight = mKnob ? height * kBarShare : height;
        var bar = SKRect.Create(0, (height - barHeight) / 2, width, barHeight);
        mTrack.Paint(painter, mKnob ? "slider" : "bar", bar, color);
        bar.Inflate(-kFillInset, -kFillInset);
        var end = mKnob ? Inset + (width - 2 * Inset) * Share : bar.Left + bar.Width * Share;
        // The filled part is at least as long as it is high, since its ends are round.
        float minLength = Math.Min(bar.Height, bar.Width);
        if (Share > 0) mFill.Paint(painter, "bar-" + Style, bar with { Right = Math.Max(end, bar.Left + minLength) }, color);
        if (mKnob && Content.Get<Sprite>("knob") is { } knob) painter.Show(knob, SKRect.Create(end - height / 2, 0, height, height), color);
    }

    protected override void OnPointerDown(Pointer p) => Follow(p);

    protected override void OnDrag(Pointer p) => Follow(p);

    void Follow(Pointer p)
    {
        if (!mKnob || !Interactable || !FadeGroup.IsInteractable(Node)) return;
        var size = Rect.Size;
        var fromLeftEdge = Node.ToLocal(p.Position).X + size.X * Rect.Pivot.X;
        var share = (fromLeftEdge - Inset) / Math.Max(1, size.X - 2 * Inset);
        Value = mMin + (mMax - mMin) * Math.Clamp(share, 0, 1);
    }

    void Set(float value, bool silently)
    {
        // Remembered, since a template may set the value before its limits.
        mWanted = value;
        if (mWhole) value = MathF.Round(value);
        // Min may already be set when Max still has its old, smaller value.
        float max = Math.Max(mMin, mMax);
        value = Math.Max(mMin, Math.Min(value, max));
        if (mValue == value || float.IsNaN(value)) return;
        mValue = value;
        if (!silently) Safely.Call(Changed, value);
    }
}
