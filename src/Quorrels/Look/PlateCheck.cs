using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds words that run over the edge of the plate they stand on, or onto that of a neighbour.</summary>
static class PlateCheck
{
    /// <summary>Units of the canvas that nobody notices.</summary>
    const float kLittle = 3;

    internal static void Run(List<FramePart> parts, List<Finding> findings)
    {
        for (int i = 0; i < parts.Count; i++)
        {
            if (parts[i] is not { InWorld: false, Graphic: Label { Text: not "" } label } words || words.Strength < 0.5f) continue;
            var letters = Painter.ToSkia(words.Placing).MapRect(label.Fitted.Box);
            if (letters.Width >= 1 && PlateOf(parts, i, letters) is { } plate) findings.Add(new("over", label.Node, label.Text, plate, 0, letters));
        }
    }

    /// <summary>The nearest plate behind the words, if they cross one of its upright edges.</summary>
    static Node? PlateOf(List<FramePart> parts, int words, SKRect letters)
    {
        float little = kLittle * Screen.PixelScale;
        for (int i = words - 1; i >= 0; i--)
        {
            if (parts[i] is not { InWorld: false, Graphic: Panel { Style: not "" } panel } || parts[i].Strength < 0.5f) continue;
            if (panel.Node.GetAbove<Canvas>() != parts[words].Graphic.Node.GetAbove<Canvas>()) continue;
            var plate = Painter.ToSkia(parts[i].Placing).MapRect(panel.Extent);
            bool isBehind = letters.MidY > plate.Top && letters.MidY < plate.Bottom;
            if (!isBehind || letters.Right < plate.Left + little || letters.Left > plate.Right - little) continue;
            bool isWithin = letters.Left > plate.Left - little && letters.Right < plate.Right + little;
            return isWithin ? null : panel.Node;
        }
        return null;
    }
}
