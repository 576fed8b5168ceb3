using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// A picture of the interface that lies by its own 0,0, at its own size, whatever its rectangle. It takes touches only where a <see cref="Touch"/> says.
/// </summary>
public class Piece : Image
{
    internal override bool DrawsInRect => false;

    internal override SKRect Extent => InInterface && Sprite is { } sprite ? FrameInRect(sprite, Rect.Size) : base.Extent;

    internal override void Paint(Painter painter)
    {
        if (Sprite != null) base.Paint(painter);
    }

    private protected override SKRect FrameInRect(Sprite sprite, Vector2 size)
    {
        var frame = sprite.Full;
        frame.Offset(size.X * Rect.Pivot.X, size.Y * (1 - Rect.Pivot.Y));
        return frame;
    }
}
