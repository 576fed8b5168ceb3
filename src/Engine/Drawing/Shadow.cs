using System.Numerics;

namespace Engine;

/// <summary>Draws a shadow beneath the image, panel or text of its node: a copy in a single colour, moved aside.</summary>
public class Shadow : Component
{
    public Color Color { get; set; } = new(0, 0, 0, .5f);

    /// <summary>Offset of the shadow to the right and up.</summary>
    public Vector2 Distance { get; set; } = new(1, -1);

    /// <summary>Offsets of the copies, as multiples of <see cref="Distance"/>.</summary>
    internal virtual ReadOnlySpan<Vector2> Copies => sOne;

    static readonly Vector2[] sOne = [Vector2.One];

    /// <summary>
    /// Draws all copies, by calling <paramref name="paint"/> for each. It receives <paramref name="graphic"/> and <paramref name="what"/> as arguments, so that
    /// callers need no closure.
    /// </summary>
    internal void Paint<TGraphic, TWhat>(Painter painter, TGraphic graphic, TWhat what, Action<Painter, TGraphic, TWhat> paint)
    {
        var matrix = painter.Matrix;
        painter.Silhouette = Color;
        foreach (var copy in Copies)
        {
            painter.Place(Matrix3x2.CreateTranslation(Distance.X * copy.X, -Distance.Y * copy.Y) * matrix, painter.Size, painter.InInterface);
            paint(painter, graphic, what);
        }
        painter.Silhouette = null;
        painter.Place(matrix, painter.Size, painter.InInterface);
    }
}
