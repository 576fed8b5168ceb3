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
        // Whatever the backdrop covers is left out.
        int firstGroup = backdrop?.Group ?? 0;
        int firstItem = backdrop?.Item ?? 0;
        for (int i = firstGroup; i < mList.Interface.Count; i++)
        {
            int first = i == firstGroup ? firstItem : 0;
            InterfaceDrawing.TakeApart(parts, mList.Interface[i], toPixels, first: first);
        }
        return parts;
    }

    /// <summary>Draws a single graphic at its place in the frame, clipped by its masks.</summary>
    internal void Draw(SKCanvas canvas, in FramePart part)
    {
        mPainter.Start(canvas, context: null);
        if (part.Graphic.InInterface)
        {
            mAlone.Clear();
            mAlone.Add(part.Item);
            mInterface.Draw(mPainter, canvas, mAlone, part.ToPixels, Renderer.Place.Seen, part.Alpha);
        }
        else
        {
            // The opacity of the part is that of its canvas, and this graphic isn't on one.
            mPainter.Alpha = part.Item.Fade?.Alpha ?? 1;
            mPainter.Place(part.Placing, size: default, inInterface: false);
            mPainter.Draw(part.Graphic);
        }
        mPainter.Flush();
    }
}
