using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Draws lists of interface graphics within their masks.</summary>
sealed class InterfaceDrawing
{
    /// <summary>Canvas units that a backdrop may leave free at the edges of the screen.</summary>
    const float kMargin = 0.1f;

    /// <summary>Opacity up to which nothing can be seen.</summary>
    internal const float kInvisible = .002f;

    /// <summary>
    /// The masks that apply now, from the outermost to the innermost. If a mask has the shape of an image, graphics are drawn on a layer, which is cut to that
    /// shape when the mask is closed.
    /// </summary>
    readonly List<(DrawList.Cut Cut, bool IsLayer)> mOpen = [];

    Painter mPainter = null!;
    SKCanvas mCanvas = null!;
    Matrix3x2 mToPixels;

    /// <param name="backdrop">The result of <see cref="FindBackdrop"/>. Nothing behind it is drawn.</param>
    internal void Draw(Painter painter, SKCanvas canvas, DrawList list, (int Group, int Item)? backdrop, in Matrix3x2 toPixels, SKRect seen)
    {
        int firstGroup = backdrop?.Group ?? 0;
        int firstItem = backdrop?.Item ?? 0;
        for (int i = firstGroup; i < list.Interface.Count; i++)
        {
            int first = i == firstGroup ? firstItem : 0;
            Draw(painter, canvas, list.Interface[i], toPixels, seen, first: first);
        }
    }

    /// <summary>Finds the foremost graphic that hides everything behind it, including the world; null if there is none.</summary>
    internal static (int Group, int Item)? FindBackdrop(List<List<DrawList.Item>> groups)
    {
        for (int group = groups.Count - 1; group >= 0; group--)
            for (int i = groups[group].Count - 1; i >= 0; i--)
                if (groups[group][i] is { Graphic.Covers: true } item && HidesAll(item)) return (group, i);
        return null;
    }

    static bool HidesAll(in DrawList.Item item)
    {
        if (item.Cut != null || item.OwnMask != null) return false;
        if (item.Fade is { Alpha: < 1 } || item.Graphic.Color.A < 1) return false;
        var box = item.Graphic.Bounds;
        return box.X <= kMargin && box.Y <= kMargin && box.X + box.Width >= Screen.Size.X - kMargin && box.Y + box.Height >= Screen.Size.Y - kMargin;
    }

    /// <param name="toPixels">Matrix to pixels from canvas coordinates, or from world coordinates for a canvas in the world.</param>
    /// <param name="alpha">Opacity of the whole list.</param>
    /// <param name="first">Index of the first graphic to draw.</param>
    internal void Draw(Painter painter, SKCanvas canvas, List<DrawList.Item> items, in Matrix3x2 toPixels, SKRect seen, float alpha = 1, int first = 0)
    {
        mPainter = painter;
        mCanvas = canvas;
        mToPixels = toPixels;
        for (int i = first; i < items.Count; i++)
        {
            var item = items[i];
            var graphic = item.Graphic;
            float fade = alpha * (item.Fade?.Alpha ?? 1);
            if (!IsSeen(item, fade)) continue;
            var placing = graphic.Placing * toPixels;
            var size = graphic.Node.Rect!.Size;
            if (graphic.DrawsInRect && !Touches(placing, graphic.Extent, seen, graphic.Overhang)) continue;
            var cut = graphic.Masking == Masking.Outside ? item.Cut?.InsideOut : item.Cut;
            var open = mOpen.Count == 0 ? null : mOpen[^1].Cut;
            if (open != cut) SwitchTo(cut);
            painter.Alpha = fade;
            painter.Place(placing, size, inInterface: true);
            painter.Draw(graphic);
        }
        SwitchTo(cut: null);
        painter.Alpha = 1;
    }

    /// <summary>Adds the visible graphics of a list to the parts.</summary>
    internal static void TakeApart(List<FramePart> parts, List<DrawList.Item> items, in Matrix3x2 toPixels,
        float alpha = 1, int first = 0, bool inWorld = false)
    {
        for (int i = first; i < items.Count; i++)
            if (IsSeen(items[i], alpha * (items[i].Fade?.Alpha ?? 1))) parts.Add(new(items[i], toPixels, alpha, inWorld));
    }

    static bool IsSeen(in DrawList.Item item, float fade) =>
        fade > kInvisible && item.Graphic.Color.A > kInvisible && item.OwnMask is not { ShowGraphic: false };

    /// <summary>Whether a rectangle overlaps the visible area once it is placed, scaled and rotated.</summary>
    internal static bool Touches(in Matrix3x2 placing, SKRect box, SKRect seen, float margin)
    {
        // An empty rectangle stands for an unknown size.
        if (box.IsEmpty) return true;
        box.Inflate(margin, margin);
        var middle = new Vector2(box.MidX, box.MidY);
        var half = new Vector2(box.Width / 2, box.Height / 2);
        middle = Vector2.Transform(middle, placing);
        // Half the size of the upright box around the placed rectangle.
        float halfWidth = MathF.Abs(placing.M11) * half.X + MathF.Abs(placing.M21) * half.Y;
        float halfHeight = MathF.Abs(placing.M12) * half.X + MathF.Abs(placing.M22) * half.Y;
        bool overlapsAcross = middle.X + halfWidth > seen.Left && middle.X - halfWidth < seen.Right;
        return overlapsAcross && middle.Y + halfHeight > seen.Top && middle.Y - halfHeight < seen.Bottom;
    }

    void SwitchTo(DrawList.Cut? cut)
    {
        mPainter.Flush();
        while (mOpen.Count > 0 && !IsSameOrAbove(mOpen[^1].Cut, cut)) Close();
        OpenDownTo(cut);
    }

    static bool IsSameOrAbove(DrawList.Cut open, DrawList.Cut? cut)
    {
        while (cut != null && cut.Depth > open.Depth) cut = cut.Above;
        return cut == open;
    }

    void OpenDownTo(DrawList.Cut? cut)
    {
        if (cut == null || (mOpen.Count > 0 && mOpen[^1].Cut == cut)) return;
        OpenDownTo(cut.Above);
        Open(cut);
    }

    void Open(DrawList.Cut cut)
    {
        mCanvas.Save();
        var shape = ShapeOf(cut.Mask);
        // The layer only has to cover the mask's image, unless the mask is inverted and shows what lies beside the image.
        if (shape == null) ClipTo(cut.Mask, cut.IsInsideOut ? SKClipOperation.Difference : SKClipOperation.Intersect);
        else if (cut.IsInsideOut) mCanvas.SaveLayer();
        else mCanvas.SaveLayer(Painter.ToSkia(shape.Placing * mToPixels).MapRect(shape.Extent), paint: null);
        mOpen.Add((cut, shape != null));
    }

    void Close()
    {
        var (cut, isLayer) = mOpen[^1];
        mOpen.RemoveAt(mOpen.Count - 1);
        if (isLayer)
        {
            if (ShapeOf(cut.Mask) is { } shape) CutWith(shape, cut.IsInsideOut);
            mCanvas.Restore();
        }
        mCanvas.Restore();
    }

    // Keeps only the part of the finished layer that lies under the mask's image, or beside it for an inverted mask.
    void CutWith(Graphic shape, bool insideOut)
    {
        using var paint = new SKPaint { BlendMode = insideOut ? SKBlendMode.DstOut : SKBlendMode.DstIn };
        mCanvas.SaveLayer(paint);
        mPainter.Alpha = 1;
        mPainter.Place(shape.Placing * mToPixels, shape.Node.Rect!.Size, inInterface: true);
        mPainter.Draw(shape);
        mPainter.Flush();
        mCanvas.Restore();
    }

    /// <summary>The image that gives a mask its shape; null if the mask is a plain or rounded rectangle.</summary>
    static Graphic? ShapeOf(Mask mask) => mask.Node.Get<Image>() is { Sprite: not null } image ? image : null;

    void ClipTo(Mask mask, SKClipOperation operation)
    {
        var rect = mask.Node.Rect!;
        var size = rect.Size;
        var padding = mask.Padding;
        var box = new SKRect(padding.Left, padding.Top, Math.Max(padding.Left, size.X - padding.Right), Math.Max(padding.Top, size.Y - padding.Bottom));
        var before = mCanvas.TotalMatrix;
        mCanvas.Concat(Painter.ToSkia(Graphic.PlacingOf(mask.Node, rect) * mToPixels));
        float radius = mask.Node.Get<Panel>()?.Radius ?? 0;
        if (radius > 0) mCanvas.ClipRound(box, radius, operation);
        else mCanvas.ClipRect(box, operation, antialias: true);
        mCanvas.SetMatrix(before);
    }
}
