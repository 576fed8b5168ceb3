using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Tints the image or text of its node with a gradient.</summary>
public class GradientEffect : Component
{
    // Number of rows and of columns into which a sprite is divided. Colours blend evenly within each cell, so a few are enough.
    const int kCellsPerSide = 8;

    public Gradient Gradient { get; set; } = new();

    /// <summary>Direction of the gradient in degrees: 0 runs from left to right, 90 upwards.</summary>
    public float Angle { get; set; }

    /// <summary>The colour at a point of the frame, where 0,0 is the upper left corner and 1,1 the lower right.</summary>
    internal Color At(float x, float y)
    {
        var (sin, cos) = MathF.SinCos(Angle * MathF.PI / 180);
        float fromMiddle = (x - .5f) * cos - (y - .5f) * sin;
        // Extent of the whole frame in this direction, so that the gradient runs from corner to corner.
        float length = MathF.Abs(cos) + MathF.Abs(sin);
        return Gradient.At(fromMiddle / length + .5f);
    }

    /// <summary>Draws a part of a texture, tinted with the gradient.</summary>
    /// <param name="area">The part, in pixels of the texture.</param>
    /// <param name="box">Where the part is drawn, in drawing coordinates.</param>
    /// <param name="frame">The area over which the gradient runs.</param>
    internal void Paint(Painter painter, Texture texture, SKRect area, SKRect box, SKRect frame, Color color)
    {
        for (int row = 0; row < kCellsPerSide; row++)
            for (int column = 0; column < kCellsPerSide; column++)
            {
                var part = Cell(box, column, row);
                Color Tint(float x, float y) => color * At((x - frame.Left) / frame.Width, (y - frame.Top) / frame.Height);
                painter.Quad(texture, Cell(area, column, row), part, Tint(part.Left, part.Top),
                    Tint(part.Right, part.Top), Tint(part.Right, part.Bottom), Tint(part.Left, part.Bottom));
            }
    }

    /// <summary>Returns the gradient as a shader, for text. Only fits horizontal and vertical gradients, and texts have no others.</summary>
    internal SKShader ToShader(SKRect frame)
    {
        const int kSteps = 16;
        var (sin, cos) = MathF.SinCos(Angle * MathF.PI / 180);
        var middleToEnd = new Vector2(cos * frame.Width, -sin * frame.Height) / 2;
        var start = new SKPoint(frame.MidX - middleToEnd.X, frame.MidY - middleToEnd.Y);
        var end = new SKPoint(frame.MidX + middleToEnd.X, frame.MidY + middleToEnd.Y);
        var colors = new SKColor[kSteps + 1];
        for (int i = 0; i <= kSteps; i++) colors[i] = Gradient.At((float)i / kSteps).ToSkia();
        return SKShader.CreateLinearGradient(start, end, colors, SKShaderTileMode.Clamp);
    }

    static SKRect Cell(SKRect whole, int column, int row) => new(
        whole.Left + whole.Width * column / kCellsPerSide, whole.Top + whole.Height * row / kCellsPerSide,
        whole.Left + whole.Width * (column + 1) / kCellsPerSide, whole.Top + whole.Height * (row + 1) / kCellsPerSide);
}
