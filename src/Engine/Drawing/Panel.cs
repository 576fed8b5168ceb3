using SkiaSharp;

namespace Engine;

/// <summary>A surface of the interface in one of the game's styles.</summary>
public class Panel : Graphic
{
    const int kPressSteps = 3;

    PrintHolder mPrint;
    Look mLook;
    SurfaceStyle? mStyle;
    (Color Top, Color Bottom)? mTint;
    string mStyleName = "";
    int mVersion = -1;
    bool mRing = true;

    /// <summary>All that decides how it is drawn: equal ones share a picture.</summary>
    internal readonly record struct Look(string Style, float Width, float Height, int Press, bool Hover, bool Off,
        (Color Top, Color Bottom)? Tint = null, bool Ring = true);

    /// <summary>A name of <c>content/art/ui/STYLES.md</c>.</summary>
    public string Style
    {
        get => mStyleName;
        set
        {
            (mStyleName, mVersion) = (value, -1);
            Restyled();
        }
    }

    /// <summary>Whether the ring of its style is to be seen, which says that the main key presses it.</summary>
    public bool Ring { get => mRing; set => (mRing, mVersion) = (value, -1); }

    /// <summary>So many keep the ring away for a while, whatever <see cref="Ring"/> says: the main key presses another one, or nothing.</summary>
    public int RingWaits { get; set => (field, mVersion) = (value, -1); }

    /// <summary>A ring lies round it.</summary>
    public bool HasRing => SurfaceStyle.Ring != null && !Off;

    /// <summary>Colours its face in place of the style; edges that let the face through follow.</summary>
    public void Tint(Color top, Color? bottom = null) => (mTint, mVersion) = ((top, bottom ?? top), -1);

    /// <summary>The colour of its face, if it has another than its style.</summary>
    internal Color? Face => mTint?.Top;

    /// <summary>How far it is pressed down, 0 to 1.</summary>
    internal float Press { get; set; }

    /// <summary>The pointer rests on it.</summary>
    internal bool Hover { get; set; }

    /// <summary>It can't be pressed: grey faces.</summary>
    internal bool Off { get; set; }

    /// <summary>How far what lies on it moves down with the face.</summary>
    internal float PressedDown => SurfaceStyle.Kind == "slab" ? Surface.kPressed * Press : 0;

    /// <summary>Of its corners.</summary>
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
            if (!mRing || RingWaits > 0) mStyle = mStyle with { Ring = null };
            return mStyle;
        }
    }

    internal override float Overhang => Surface.OverhangOf(SurfaceStyle);

    /// <summary>What lies on it may go with its style.</summary>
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
        var look = new Look(mStyleName, size.X, size.Y, (int)MathF.Round(Press * kPressSteps), Hover && !Off, Off, mTint, style.Ring != null);
        if (look != mLook)
        {
            mLook = look;
            mPrint.Drop();
        }
        var print = mPrint.Find(painter.PixelScale, out float scale);
        if (print == null)
        {
            float over = Overhang;
            var box = new SKRect(-over, -over, size.X + over, size.Y + over);
            print = mPrint.Keep(Prints.Get((look, Styles.Version), box, scale, (style, look),
                static (canvas, with) => Surface.Draw(canvas, with.style, with.look)));
        }
        foreach (var shadow in Shadows)
            if (shadow.Enabled) shadow.Paint(painter, this, print, static (p, panel, picture) => p.Show(picture, panel.Color));
        painter.Show(print, Color);
    }
}
