using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A graphic of the current frame, which can also be drawn by itself.</summary>
/// <param name="ToPixels">Matrix to the pixels of the frame: from world coordinates if the graphic lies in the world, else from canvas coordinates.</param>
/// <param name="Alpha">Opacity of the canvas in the world that holds the graphic; 1 for all other graphics.</param>
/// <param name="InWorld">True if the graphic lies in the world, false if it lies on the canvas of the screen.</param>
readonly record struct FramePart(DrawList.Item Item, Matrix3x2 ToPixels, float Alpha, bool InWorld)
{
    /// <summary>Smallest opacity at which a graphic that fills the screen counts as a dark overlay.</summary>
    const float kMinOverlayOpacity = 0.3f;

    internal Graphic Graphic => Item.Graphic;

    /// <summary>Matrix from the graphic's drawing coordinates to pixels.</summary>
    internal Matrix3x2 Placing => Graphic.Placing * ToPixels;

    /// <summary>Pixels per drawing unit.</summary>
    internal float Scale => MathF.Sqrt(MathF.Abs(Placing.GetDeterminant()));

    /// <summary>Opacity of the graphic with all fade groups above it.</summary>
    internal float Strength => Alpha * (Item.Fade?.Alpha ?? 1) * Graphic.Color.A;

    /// <summary>True if the graphic fills the screen, dims everything behind it and takes the taps. Only what lies in front of it can be used.</summary>
    internal bool IsDarkOverlay => !InWorld && Graphic.Touchable && Strength >= kMinOverlayOpacity && Screen.IsFilledBy(Graphic.Bounds);

    /// <summary>The pixels that the graphic may cover; empty if its size is not known.</summary>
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
