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
        var overhang = Surface.OverhangOf(surface);
        float length = 3 * box.Height; // two ends, and a middle part that can be stretched
        mPrint.Update(painter.PixelScale);
        var print = mPrint.Print;
        if (print == null)
        {
            var area = new SKRect(-overhang, -overhang, length + overhang, box.Height + overhang);
            print = mPrint.Keep(Prints.Get(key: ("part", look), area, mPrint.NewScale, (surface, look, length), static (canvas, with) =>
            {
                var plain = new Panel.Look(with.look.Style, with.length, with.look.Height, Press: 0, Hover: false, Off: false);
                Surface.Draw(canvas, with.surface, plain);
            }));
        }
        print.LastUsed = Renderer.Frame;
        Slice(painter, print, box, length, color);
    }

    /// <summary>Draws the surface in three slices, of which only the middle one is stretched. If the ends don't fit, they are compressed.</summary>
    static void Slice(Painter painter, Print print, SKRect box, float length, Color color)
    {
        var texture = print.Texture;
        var end = Math.Min(box.Height, box.Width / 2);
        // The edges of the slices, in the print and in the widget. In the print, the surface itself is `length` wide and as high as `box`.
        // What lies around it, such as the outline, reaches beyond the widget just as far.
        ReadOnlySpan<float> from = [print.Box.Left, box.Height, length - box.Height, print.Box.Right];
        ReadOnlySpan<float> to = [box.Left + print.Box.Left, box.Left + end, box.Right - end, box.Right + print.Box.Right - length];
        float top = box.Top + print.Box.Top;
        float bottom = box.Bottom + print.Box.Bottom - box.Height;
        for (var i = 0; i < 3; i++)
        {
            if (to[i + 1] <= to[i]) continue;
            var area = new SKRect((from[i] - print.Box.Left) * print.Scale, 0, (from[i + 1] - print.Box.Left) * print.Scale, texture.Height);
            painter.Quad(texture, area, new SKRect(to[i], top, to[i + 1], bottom), color);
        }
    }
}
