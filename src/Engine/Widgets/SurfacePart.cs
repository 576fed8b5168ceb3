using SkiaSharp;

namespace Engine;

/// <summary>Draws a surface as a part of a widget. The width can change without rendering the surface again.</summary>
sealed class SurfacePart
{
    PrintHolder mPrint;
    (string Style, float Height, int Version) mLook = ("", 0, 0);

    internal void Paint(Painter painter, string style, SKRect box, Color color)
    {
        if (box.Width <= 0 || box.Height <= 0) return;
        var look = (Style: style, box.Height, Version: Styles.Version);
        if (look != mLook)
        {
            mLook = look;
            mPrint.Drop();
        }
        var surface = Styles.Surface(style);
        float length = 3 * box.Height; // two ends, and a middle part that can be stretched
        mPrint.Update(painter.PixelScale);
        var print = mPrint.Print ?? mPrint.Keep(GetPrint(surface, length));
        print.LastUsed = Renderer.Frame;
        Slice(painter, print, box, length, color);
    }

    /// <summary>Returns the cached print of the surface in its present look. If there is none, renders it.</summary>
    Print GetPrint(SurfaceStyle surface, float length)
    {
        float overhang = Surface.OverhangOf(surface);
        var area = new SKRect(-overhang, -overhang, length + overhang, mLook.Height + overhang);
        var plain = new Panel.Look(mLook.Style, length, mLook.Height, Press: 0, Hover: false, Off: false);
        return Prints.Get(key: ("part", mLook), area, mPrint.NewScale, with: (surface, plain),
            draw: static (canvas, with) => Surface.Draw(canvas, with.surface, with.plain));
    }

    /// <summary>Draws the surface in three slices, of which only the middle one is stretched. If the ends don't fit, they are compressed.</summary>
    /// <param name="length">Length of the surface in the print, where it begins at 0,0.</param>
    static void Slice(Painter painter, Print print, SKRect box, float length, Color color)
    {
        var texture = print.Texture;
        // The print also contains what is around the surface, such as the outline. This margin must extend just as far beyond the widget. In the print, the
        // surface reaches from 0,0 to length,box.Height. The margin lies outside: at negative coordinates, and beyond length and box.Height.
        var outer = new SKRect(
            box.Left + print.Box.Left,
            box.Top + print.Box.Top,
            box.Right + print.Box.Right - length,
            box.Bottom + print.Box.Bottom - box.Height);
        float printedEndWidth = box.Height;
        float endWidth = Math.Min(box.Height, box.Width / 2);
        DrawSlice(print.Box.Left, printedEndWidth, left: outer.Left, right: box.Left + endWidth);
        DrawSlice(printedEndWidth, length - printedEndWidth, left: box.Left + endWidth, right: box.Right - endWidth);
        DrawSlice(length - printedEndWidth, print.Box.Right, left: box.Right - endWidth, right: outer.Right);

        void DrawSlice(float printedLeft, float printedRight, float left, float right)
        {
            if (right <= left) return;
            var pixels = new SKRect((printedLeft - print.Box.Left) * print.Scale, 0, (printedRight - print.Box.Left) * print.Scale, texture.Height);
            painter.Quad(texture, pixels, new SKRect(left, outer.Top, right, outer.Bottom), color);
        }
    }
}
