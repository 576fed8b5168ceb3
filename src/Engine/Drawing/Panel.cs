using SkiaSharp;

namespace Engine;

/// <summary>A panel of the interface in one of the game's styles.</summary>
public class Panel : Graphic
{
    /// <summary>Number of steps in which the face of a panel moves down when it is pressed. Each step is rendered once and kept as an image.</summary>
    internal const int kPressSteps = 3;

    PrintHolder mPrint;
    Look mLook;
    (Color Top, Color Bottom)? mTint;
    string mStyleName = "";
    bool mRing = true;

    /// <summary>The style as this panel shows it, with its tint and with or without the ring. Null after one of these has changed.</summary>
    SurfaceStyle? mStyle;

    /// <summary>Value of <see cref="Styles.Version"/> for which <see cref="mStyle"/> was determined.</summary>
    int mVersion;

    /// <summary>Everything that the drawing depends on. Panels with the same look share an image.</summary>
    internal readonly record struct Look(string Style, float Width, float Height, int Press, bool Hover, bool Off,
        (Color Top, Color Bottom)? Tint = null, bool Ring = true);

    /// <summary>Name of a surface style in <c>content/art/ui/styles.json</c>. The main ones are described in <c>STYLES.md</c> beside it.</summary>
    public string Style
    {
        get => mStyleName;
        set
        {
            mStyleName = value;
            mStyle = null;
            Restyled();
        }
    }

    /// <summary>Whether the ring of the style is shown. It marks the button that Enter and Space press.</summary>
    public bool Ring
    {
        get => mRing;
        set
        {
            mRing = value;
            mStyle = null;
        }
    }

    /// <summary>Number of reasons to hide the ring for now, for example that Enter and Space press another button.</summary>
    public int RingBlockers
    {
        get;
        set
        {
            field = value;
            mStyle = null;
        }
    }

    /// <summary>True while a ring is shown around the panel.</summary>
    public bool HasRing => SurfaceStyle.Ring != null && !Off;

    /// <summary>Replaces the colours of the style's face.</summary>
    public void Tint(Color top, Color? bottom = null)
    {
        mTint = (top, bottom ?? top);
        mStyle = null;
    }

    /// <summary>Upper colour of the face if it was set by <see cref="Tint"/>, else null.</summary>
    internal Color? Face => mTint?.Top;

    /// <summary>How far the panel is pressed down, from 0 to 1.</summary>
    internal float Press { get; set; }

    /// <summary>True while the pointer is over the panel.</summary>
    internal bool Hover { get; set; }

    /// <summary>True if the panel can't be pressed, which makes its face grey.</summary>
    internal bool Off { get; set; }

    /// <summary>Distance by which the content of the panel moves down with its face, in canvas units.</summary>
    internal float PressedDown => SurfaceStyle.Kind == "slab" ? Surface.kPressed * Press : 0;

    /// <summary>Radius of the corners, limited by the size of the panel.</summary>
    internal float Radius
    {
        get
        {
            if (mStyleName == "") return 0;
            var size = Rect.Size;
            return Math.Min(SurfaceStyle.Radius, Math.Min(size.X, size.Y) / 2);
        }
    }

    internal SurfaceStyle SurfaceStyle
    {
        get
        {
            if (mVersion == Styles.Version && mStyle != null) return mStyle;
            mVersion = Styles.Version;
            mStyle = Styles.Surface(mStyleName);
            if (mTint is { } tint) mStyle = mStyle with { Top = tint.Top, Bottom = tint.Bottom };
            if (!mRing || RingBlockers > 0) mStyle = mStyle with { Ring = null };
            return mStyle;
        }
    }

    internal override float Overhang => Surface.OverhangOf(SurfaceStyle);

    /// <summary>Called when the style has changed, so that the content can be adapted to it.</summary>
    internal virtual void Restyled() { }

    internal override void Paint(Painter painter)
    {
        var size = painter.Size;
        if (size.X <= 0 || size.Y <= 0 || painter.PixelScale == 0) return;
        var style = SurfaceStyle;
        if (style is { Kind: "flat", Radius: 0, Outline: 0 })
        {
            painter.Quad(Blank.Sprite.Texture, Blank.Sprite.Area, new(0, 0, size.X, size.Y), Color * style.Top);
            return;
        }
        int pressStep = (int)MathF.Round(Press * kPressSteps);
        var look = new Look(mStyleName, size.X, size.Y, pressStep, Hover && !Off, Off, mTint, style.Ring != null);
        if (look != mLook)
        {
            mLook = look;
            mPrint.Drop();
        }
        mPrint.Update(painter.PixelScale);
        var print = mPrint.Print ?? mPrint.Keep(Render(style, look, mPrint.NewScale));
        foreach (var shadow in Shadows)
            if (shadow.Enabled) shadow.Paint(painter, this, print, static (p, panel, picture) => p.Show(picture, panel.Color));
        painter.Show(print, Color);
    }

    /// <summary>Renders the panel, or returns the print of another one with the same look.</summary>
    Print Render(SurfaceStyle style, Look look, float scale)
    {
        float overhang = Overhang;
        var box = new SKRect(-overhang, -overhang, look.Width + overhang, look.Height + overhang);
        return Prints.Get(key: (look, Styles.Version), box, scale, with: (style, look), static (canvas, with) => Surface.Draw(canvas, with.style, with.look));
    }
}
