using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds texts that run over the edge of the plate behind them, or onto a plate beside them.</summary>
static class PlateCheck
{
    /// <summary>Canvas units by which a text may run over the edge.</summary>
    const float kTolerance = 1;

    /// <summary>Opacity above which an element counts as a plate or image.</summary>
    const float kMinOpacity = 0.5f;

    /// <param name="letters">Area that the letters of each text cover.</param>
    internal static void Run(List<FramePart> parts, Dictionary<Graphic, SKRect> letters, List<Finding> findings)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i].InWorld || parts[i].Graphic is not Label words) continue;
            if (!letters.TryGetValue(words, out var box) || box.IsEmpty) continue;
            // The outline of the letters may run over the edge.
            box.Inflate(-words.TextStyle.Stroke / 2 * parts[i].Scale, 0);
            if (CrossedPlate(parts, i, box) is { } plate) findings.Add(new("over", words.Node, words.Text, plate, Share: 0, box));
        }
    }

    /// <summary>The plate whose left or right edge the text crosses: the one behind it or one beside it. Null if there is none.</summary>
    static Node? CrossedPlate(List<FramePart> parts, int labelIndex, SKRect letters)
    {
        float tolerance = kTolerance * Screen.PixelScale;
        var label = parts[labelIndex].Graphic.Node;
        for (int i = labelIndex - 1; i >= 0; i--)
        {
            var behind = parts[i].Graphic;
            if (IsOnPicture(parts[i], letters)) return null;
            if (!IsPlate(parts[i], label)) continue;
            // Each screen has a canvas of its own, and a text may cross the plates of another screen.
            if (behind.Node.GetAbove<Canvas>() != label.GetAbove<Canvas>()) continue;
            var plate = Painter.ToSkia(parts[i].Placing).MapRect(EdgesOf(behind));
            if (letters.MidY < plate.Top || letters.MidY > plate.Bottom) continue;
            bool isBehindMiddle = letters.MidX > plate.Left && letters.MidX < plate.Right;
            if (isBehindMiddle)
            {
                bool crossesEdge = letters.Left < plate.Left - tolerance || letters.Right > plate.Right + tolerance;
                return crossesEdge ? behind.Node : null;
            }
            bool runsOntoPlateBeside = letters.Right > plate.Left && letters.Left < plate.Right;
            if (runsOntoPlateBeside) return behind.Node;
        }
        return null;
    }

    /// <summary>Whether the part is an image that lies behind the whole text, such as a tag or a sign.</summary>
    static bool IsOnPicture(in FramePart part, SKRect letters) =>
        part is { InWorld: false, Strength: > kMinOpacity, Graphic: Image { Sprite: not null } and not Piece }
        && Painter.ToSkia(part.Placing).MapRect(part.Graphic.Extent).Contains(letters);

    /// <summary>
    /// Whether the part is a plate, the background of a text: a panel, or an image in its own size (a <see cref="Piece"/>) that is the parent of the text.
    /// </summary>
    static bool IsPlate(in FramePart part, Node words)
    {
        bool isSeenInInterface = part is { InWorld: false, Strength: > kMinOpacity };
        if (!isSeenInInterface) return false;
        if (part.Graphic is Panel { Style: not "" }) return true;
        return part.Graphic is Piece && part.Graphic.Node == words.Parent;
    }

    /// <summary>Edges of a panel with the outline at its sides, or of an image without its empty margins.</summary>
    internal static SKRect EdgesOf(Graphic plate) =>
        plate is Panel panel ? SKRect.Inflate(plate.Extent, Surface.OutlineOf(panel.SurfaceStyle) / 2, 0) : ((Image)plate).Drawn;
}
