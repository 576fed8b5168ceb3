using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A component that can be seen: it fills its node's rectangle, or stands in the world on a node without one.</summary>
public abstract class Graphic : Component
{
    /// <summary>Picture units to one unit of the world.</summary>
    internal const float kUnit = 100;

    static readonly ConcurrentDictionary<Type, bool> sDrawsItself = new();

    readonly bool mDrawsItself;
    Color? mColor;
    string mSortLayer = "";
    int mSortLayerNumber = -1;
    int mEffectsVersion = -1;
    Shadow[] mShadows = [];
    GradientEffect? mGradient;

    protected Graphic() => mDrawsItself = sDrawsItself.GetOrAdd(GetType(), t => t.GetMethod(nameof(Draw))!.DeclaringType != typeof(Graphic));

    public Color Color { get => mColor ?? OwnColor; set => (mColor, IsColored) = (value, true); }
    public float Alpha { get => Color.A; set => mColor = Color with { A = value }; }
    public bool Touchable { get; set; } = true;

    /// <summary>It is opaque: while it fills the interface, what lies behind it there isn't drawn.</summary>
    public bool Covers { get; set; }
    public Material? Material { get; set; }
    public Masking Masking { get; set; }
    public string SortLayer { get => mSortLayer; set => (mSortLayer, mSortLayerNumber) = (value, -1); }
    public int SortOrder { get; set; }

    /// <summary>In the world it is sorted as if it stood so much lower: for a picture whose foot is not its pivot.</summary>
    public float SortBelow { get; set; }

    /// <summary>Where it is seen: in the world, or on the canvas.</summary>
    public Box Bounds => Node.Rect is { } rect && DrawsInRect ? rect.Box : BoxOf(Extent);

    /// <summary>
    /// Draws it. The interface's origin is the upper left corner of the rectangle, the world's the node with 100 units to one of the world;
    /// y goes down in both.
    /// </summary>
    public virtual void Draw(SKCanvas canvas)
    {
        using var painter = Painter.On(canvas, InInterface ? Rect.Size : default, InInterface);
        Paint(painter);
    }

    /// <summary>The engine's own graphics draw here, many at once.</summary>
    internal virtual void Paint(Painter painter) { }

    /// <summary>A game class draws it by itself, so the canvas must be made ready for it.</summary>
    internal bool DrawsItself => mDrawsItself;

    /// <summary>A widget that takes no taps is still seen.</summary>
    internal virtual bool IsShown => Enabled;

    internal bool InInterface => Node.Rect != null;

    /// <summary>Somebody chose its colour.</summary>
    internal bool IsColored { get; private set; }

    /// <summary>Until somebody sets another.</summary>
    internal virtual Color OwnColor => Color.White;

    /// <summary>False for what sticks out of its rectangle as it likes, such as figures and particles.</summary>
    internal virtual bool DrawsInRect => true;

    /// <summary>What it covers in the axes it draws in; empty: never culled.</summary>
    internal virtual SKRect Extent => Node.Rect is { } rect ? new(0, 0, rect.Size.X, rect.Size.Y) : SKRect.Empty;

    /// <summary>From the axes it draws in to those of the world or the canvas.</summary>
    internal Matrix3x2 Placing
    {
        get
        {
            var world = Node.World;
            if (Node.Rect is not { } rect) return new Matrix3x2(1 / kUnit, 0, 0, -1 / kUnit, 0, 0) * world;
            var (size, pivot) = (rect.Size, rect.Pivot);
            return new Matrix3x2(1, 0, 0, -1, -pivot.X * size.X, (1 - pivot.Y) * size.Y) * world;
        }
    }

    /// <summary>How far its drawing may leave its <see cref="Extent"/>.</summary>
    internal virtual float Overhang => 0;

    /// <summary>Greater is drawn above; Z and y decide only between equals.</summary>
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

    void FindEffects()
    {
        if (mEffectsVersion == Stage.Version) return;
        mEffectsVersion = Stage.Version;
        mGradient = null;
        int count = 0;
        foreach (var component in Node.ComponentList)
        {
            if (component is Shadow) count++;
            else if (component is GradientEffect gradient) mGradient = gradient;
        }
        if (count != mShadows.Length) mShadows = new Shadow[count];
        if (count == 0) return;
        foreach (var component in Node.ComponentList)
            if (component is Shadow shadow) mShadows[^count--] = shadow;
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
