using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// An image of the interface in its sprite's own size, with the sprite's origin at the pivot of the node.
/// It takes touches only through a <see cref="Touch"/>.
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
        // The pivot is measured from the bottom of the rectangle, the frame from its top.
        frame.Offset(size.X * Rect.Pivot.X, size.Y * (1 - Rect.Pivot.Y));
        return frame;
    }
}
