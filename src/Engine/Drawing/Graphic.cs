using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Base class for everything that is drawn: in the rectangle of its node, or in the world if the node has none.</summary>
public abstract class Graphic : Component
{
    /// <summary>Drawing units per world unit.</summary>
    internal const float kUnit = 100;

    static readonly ConcurrentDictionary<Type, bool> sDrawsItself = new();

    readonly bool mDrawsItself;
    Color? mColor;
    string mSortLayer = "";

    /// <summary>Position of the sort layer in the drawing order; -1 until it is needed.</summary>
    int mSortLayerNumber = -1;

    /// <summary>Version of the stage when <see cref="FindEffects"/> last searched the node; -1 before the first search.</summary>
    int mEffectsVersion = -1;
    Shadow[] mShadows = [];
    GradientEffect? mGradient;

    protected Graphic() => mDrawsItself = sDrawsItself.GetOrAdd(GetType(), t => t.GetMethod(nameof(Draw))!.DeclaringType != typeof(Graphic));

    public Color Color
    {
        get => mColor ?? OwnColor;
        set
        {
            mColor = value;
            IsColored = true;
        }
    }

    // Leaves IsColored as it is: an image that still waits for its sprite must stay invisible when it is faded in.
    public float Alpha { get => Color.A; set => mColor = Color with { A = value }; }
    public bool Touchable { get; set; } = true;

    /// <summary>True if the graphic is opaque. While it fills the screen, nothing behind it is drawn.</summary>
    public bool Covers { get; set; }
    public Material? Material { get; set; }
    public Masking Masking { get; set; }

    public string SortLayer
    {
        get => mSortLayer;
        set
        {
            mSortLayer = value;
            mSortLayerNumber = -1;
        }
    }

    public int SortOrder { get; set; }

    /// <summary>
    /// Distance in units by which the node counts as lower when the graphics of the world are sorted, for example because the foot of a sprite isn't at its
    /// pivot.
    /// </summary>
    public float SortBelow { get; set; }

    /// <summary>The area that the graphic covers, in world or canvas coordinates.</summary>
    public Box Bounds => Node.Rect is { } rect && DrawsInRect ? rect.Box : BoxOf(Extent);

    /// <summary>
    /// Draws the graphic. In the interface the origin is the upper left corner of the rectangle, in the world it is the node, with 100 units per world unit.
    /// Y points down in both.
    /// </summary>
    public virtual void Draw(SKCanvas canvas)
    {
        using var painter = Painter.On(canvas, InInterface ? Rect.Size : default, InInterface);
        Paint(painter);
    }

    /// <summary>Draws the graphic as quads, many of which are drawn with one call. Overridden by the engine's own graphics.</summary>
    internal virtual void Paint(Painter painter) { }

    /// <summary>True if a class of the game overrides <see cref="Draw"/>, which needs a prepared canvas.</summary>
    internal bool DrawsItself => mDrawsItself;

    /// <summary>Whether a graphic of the interface is drawn. Buttons and similar widgets are drawn even while they are disabled.</summary>
    internal virtual bool IsShown => Enabled;

    internal bool InInterface => Node.Rect != null;

    /// <summary>True once <see cref="Color"/> was set, even to its default.</summary>
    internal bool IsColored { get; private set; }

    /// <summary>Colour of the graphic until <see cref="Color"/> is set.</summary>
    internal virtual Color OwnColor => Color.White;

    /// <summary>False if the graphic may extend beyond its rectangle without limit, as figures and particles do.</summary>
    internal virtual bool DrawsInRect => true;

    /// <summary>The area that the graphic covers, in its drawing coordinates; empty if unknown.</summary>
    internal virtual SKRect Extent => Node.Rect is { } rect ? new(0, 0, rect.Size.X, rect.Size.Y) : SKRect.Empty;

    /// <summary>Matrix from the graphic's drawing coordinates to those of the world or the canvas.</summary>
    internal Matrix3x2 Placing => Node.Rect is { } rect ? PlacingOf(Node, rect) : new Matrix3x2(1 / kUnit, 0, 0, -1 / kUnit, 0, 0) * Node.World;

    /// <summary>Matrix from the drawing coordinates of a node's rectangle to those of the world or the canvas.</summary>
    internal static Matrix3x2 PlacingOf(Node node, Rect rect)
    {
        var world = node.World;
        var size = rect.Size;
        var pivot = rect.Pivot;
        // Drawing begins at the upper left corner with y down, but the node lies at the pivot, with y up.
        var upperLeft = new Vector2(-pivot.X * size.X, (1 - pivot.Y) * size.Y);
        return new Matrix3x2(1, 0, 0, -1, upperLeft.X, upperLeft.Y) * world;
    }

    /// <summary>How far the drawing may extend beyond <see cref="Extent"/> on each side.</summary>
    internal virtual float Overhang => 0;

    /// <summary>Drawing order by <see cref="SortLayer"/> and <see cref="SortOrder"/>; greater is on top. Z and y only decide between equals.</summary>
    internal long SortNumber
    {
        get
        {
            if (mSortLayerNumber < 0) mSortLayerNumber = Layers.SortNumberOf(mSortLayer);
            return ((long)mSortLayerNumber << 32) + SortOrder;
        }
    }

    internal ReadOnlySpan<Shadow> Shadows
    {
        get { FindEffects(); return mShadows; }
    }

    internal GradientEffect? GradientEffect
    {
        get { FindEffects(); return mGradient is { Enabled: true } ? mGradient : null; }
    }

    /// <summary>Searches the node for shadows and a gradient if the stage has changed since the last search.</summary>
    void FindEffects()
    {
        if (mEffectsVersion == Stage.Version) return;
        mEffectsVersion = Stage.Version;
        mGradient = null;
        // The shadows are counted first, so that the array is reused while their number stays the same.
        int count = 0;
        foreach (var component in Node.ComponentList)
        {
            if (component is Shadow) count++;
            else if (component is GradientEffect gradient) mGradient = gradient;
        }
        if (count != mShadows.Length) mShadows = new Shadow[count];
        if (count == 0) return;
        int next = 0;
        foreach (var component in Node.ComponentList)
        {
            if (component is not Shadow shadow) continue;
            mShadows[next] = shadow;
            next++;
        }
    }

    Box BoxOf(SKRect extent)
    {
        var placing = Placing;
        var a = Vector2.Transform(new(extent.Left, extent.Top), placing);
        var b = Vector2.Transform(new(extent.Right, extent.Top), placing);
        var c = Vector2.Transform(new(extent.Right, extent.Bottom), placing);
        var d = Vector2.Transform(new(extent.Left, extent.Bottom), placing);
        var min = Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d));
        var max = Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d));
        return Box.Between(min, max);
    }
}
