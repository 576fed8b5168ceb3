using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>One graphic of the picture, which can be drawn there without all others.</summary>
/// <param name="ToPixels">From the canvas, or from the world, to the picture.</param>
/// <param name="Alpha">Of the world's canvas that it lies on.</param>
/// <param name="InWorld">The camera sees it; else it lies on the canvas of the screen.</param>
readonly record struct FramePart(DrawList.Item Item, Matrix3x2 ToPixels, float Alpha, bool InWorld)
{
    /// <summary>A veil as dark as that leaves the player nothing to do behind it.</summary>
    const float kVeil = 0.3f;

    internal Graphic Graphic => Item.Graphic;

    /// <summary>From the axes it draws in to the picture.</summary>
    internal Matrix3x2 Placing => Graphic.Placing * ToPixels;

    /// <summary>Pixels to one of its units.</summary>
    internal float Scale => MathF.Sqrt(MathF.Abs(Placing.GetDeterminant()));

    /// <summary>How much of it shows through all that fades it.</summary>
    internal float Strength => Alpha * (Item.Fade?.Alpha ?? 1) * Graphic.Color.A;

    /// <summary>It darkens all behind it and takes the taps, so that only what lies before it is in use.</summary>
    internal bool IsVeil => !InWorld && Graphic.Touchable && Strength >= kVeil && Screen.IsFilledBy(Graphic.Bounds);

    /// <summary>All pixels that it may touch; empty where it leaves open how large it is.</summary>
    internal SKRect Reach
    {
        get
        {
            var extent = Graphic.Extent;
            if (extent.IsEmpty) return SKRect.Empty;
            extent.Inflate(Graphic.Overhang, Graphic.Overhang);
            return Painter.ToSkia(Placing).MapRect(extent);
        }
    }
}
