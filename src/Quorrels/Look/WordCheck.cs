using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds texts that are cut off, too small or partly outside the window.</summary>
static class WordCheck
{
    /// <summary>Smallest readable font size, in canvas units.</summary>
    const float kMinFontSize = 17;

    /// <summary>Share of a text that may be outside the window, and share from which the text counts as hidden on purpose.</summary>
    const float kMaxOutside = 0.06f, kMeantOutside = 0.9f;

    /// <summary>Opacity below which a text is fading in or out.</summary>
    const float kMinOpacity = 0.5f;

    /// <summary>Fewest letters by which a shortened name can be recognised.</summary>
    const int kMinNameLetters = 9;

    /// <param name="me">The local player's figure. Other figures may walk out of the window with their names.</param>
    internal static void Run(List<FramePart> parts, List<Finding> findings, Node? me)
    {
        foreach (var part in parts)
        {
            if (part.Graphic is not Label { Text: not "" } label || part.Strength < kMinOpacity) continue;
            var (text, cutsWords, size, area) = label.Fitted;
            var box = Painter.ToSkia(part.Placing).MapRect(area);
            if (box.Width < 1 || !box.IntersectsWith(Renderer.Place.Seen)) continue;

            bool isShortened = text.EndsWith('…') && !label.Text.EndsWith('…');
            if (cutsWords || isShortened || IsCutName(label)) Report("cut", $"{label.Text} > {text}");

            float pixelSize = size * part.Scale;
            if (pixelSize / Screen.PixelScale < kMinFontSize) Report("small", label.Text);

            bool isMine = me != null && Elements.IsAtOrBelow(label.Node, me);
            bool mayWalkOut = part.InWorld && !isMine;
            if (mayWalkOut || Scrolls(label.Node)) continue;
            float shareOutside = Outside(box);
            if (shareOutside is > kMaxOutside and < kMeantOutside) Report("outside", label.Text, shareOutside);

            void Report(string fault, string words, float share = 0) => findings.Add(new(fault, label.Node, words, By: null, share, box));
        }
    }

    /// <summary>Whether a shortened name, which ends in "..", has too few letters to be recognised, and no <see cref="MayCut"/> allows that.</summary>
    static bool IsCutName(Label label)
    {
        string name = label.Text;
        bool endsInTwoDots = name.EndsWith("..", StringComparison.Ordinal) && !name.EndsWith("...", StringComparison.Ordinal);
        if (!endsInTwoDots || name.Contains(' ')) return false;
        return name.Length - "..".Length < kMinNameLetters && label.Node.GetAbove<MayCut>() == null;
    }

    /// <summary>Whether the node is in a list, so that the player can scroll it into the window.</summary>
    internal static bool Scrolls(Node node) => node.GetAbove<ScrollView>() != null;

    /// <summary>Share of the box that is outside the window.</summary>
    internal static float Outside(SKRect box)
    {
        var inside = SKRect.Intersect(box, Renderer.Place.Seen);
        float area = box.Width * box.Height;
        float areaInside = inside.Width * inside.Height;
        return area == 0 ? 0 : 1 - areaInside / area;
    }
}
