using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds words that run over the edge of the plate they stand on, or onto that of a neighbour.</summary>
static class PlateCheck
{
    /// <summary>Units of the canvas that nobody notices.</summary>
    const float kLittle = 1;

    /// <param name="letters">What those of each text cover.</param>
    internal static void Run(List<FramePart> parts, Dictionary<Graphic, SKRect> letters, List<Finding> findings)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i].InWorld || parts[i].Graphic is not Label words || !letters.TryGetValue(words, out var box) || box.IsEmpty) continue;
            // their outline may touch others
            box.Inflate(-words.TextStyle.Stroke / 2 * parts[i].Scale, 0);
            if (PlateBehind(parts, i, box) is { } plate) findings.Add(new("over", words.Node, words.Text, plate, 0, box));
        }
    }

    /// <summary>The nearest plate behind the words, if they cross one of its upright edges.</summary>
    static Node? PlateBehind(List<FramePart> parts, int words, SKRect letters)
    {
        float little = kLittle * Screen.PixelScale;
        var label = parts[words].Graphic.Node;
        for (int i = words - 1; i >= 0; i--)
        {
            var behind = parts[i].Graphic;
            if (IsOnPicture(parts[i], letters)) return null;
            if (!IsPlate(parts[i], label) || behind.Node.GetAbove<Canvas>() != label.GetAbove<Canvas>()) continue;
            var plate = Painter.ToSkia(parts[i].Placing).MapRect(EdgesOf(behind));
            if (letters.MidY < plate.Top || letters.MidY > plate.Bottom) continue;
            bool isOurs = letters.MidX > plate.Left && letters.MidX < plate.Right;
            if (isOurs) return letters.Left < plate.Left - little || letters.Right > plate.Right + little ? behind.Node : null;
            if (letters.Right > plate.Left && letters.Left < plate.Right) return behind.Node;
        }
        return null;
    }

    /// <summary>A tag or a sign carries all of them, wherever it hangs.</summary>
    static bool IsOnPicture(in FramePart part, SKRect letters) =>
        part is { InWorld: false, Strength: > 0.5f, Graphic: Image { Sprite: not null } and not Piece }
        && Painter.ToSkia(part.Placing).MapRect(part.Graphic.Extent).Contains(letters);

    /// <summary>Of pictures only that which carries the words is meant as one.</summary>
    static bool IsPlate(in FramePart part, Node words) => part is { InWorld: false, Strength: > 0.5f }
        && (part.Graphic is Panel { Style: not "" } || part.Graphic is Piece && part.Graphic.Node == words.Parent);

    /// <summary>With its outline; a picture may have empty margins.</summary>
    internal static SKRect EdgesOf(Graphic plate) =>
        plate is Panel panel ? SKRect.Inflate(plate.Extent, Surface.OutlineOf(panel.SurfaceStyle) / 2, 0) : ((Image)plate).Drawn;
}
