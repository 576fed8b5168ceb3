using SkiaSharp;

namespace Engine;

/// <summary>Splits the current frame into its graphics, to find out what covers what.</summary>
sealed class FrameParts
{
    readonly DrawList mList = new();
    readonly WorldDrawing mWorld = new();
    readonly InterfaceDrawing mInterface = new();
    readonly Painter mPainter = new();
    readonly List<DrawList.Item> mAlone = [];

    /// <summary>Returns all visible graphics from back to front.</summary>
    internal List<FramePart> Take()
    {
        LayoutPass.Finish();
        mList.Refresh();
        var parts = new List<FramePart>();
        var (toPixels, seen) = Renderer.Place;
        var backdrop = InterfaceDrawing.FindBackdrop(mList.Interface);
        if (backdrop == null && Camera.Main is { } main) mWorld.TakeApart(parts, mList, main, main.ToOutput * toPixels, seen);
        var (group, first) = backdrop ?? default;
        for (int i = group; i < mList.Interface.Count; i++) InterfaceDrawing.TakeApart(parts, mList.Interface[i], toPixels, first: i == group ? first : 0);
        return parts;
    }

    /// <summary>Draws a single graphic at its place in the frame, clipped by its masks.</summary>
    internal void Draw(SKCanvas canvas, in FramePart part)
    {
        mPainter.Start(canvas, null);
        if (part.Graphic.InInterface)
        {
            mAlone.Clear();
            mAlone.Add(part.Item);
            mInterface.Draw(mPainter, canvas, mAlone, part.ToPixels, Renderer.Place.Seen, part.Alpha);
        }
        else
        {
            mPainter.Alpha = part.Item.Fade?.Alpha ?? 1;
            mPainter.Place(part.Placing, default, false);
            mPainter.Draw(part.Graphic);
        }
        mPainter.Flush();
    }
}
