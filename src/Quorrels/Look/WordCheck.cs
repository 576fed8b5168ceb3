using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Finds texts that did not fit their place, and what hangs over the edge of the window.</summary>
static class WordCheck
{
    /// <summary>The smallest style, shrunk as far as a text may shrink, in units of the canvas.</summary>
    const float kSmallest = 17;

    /// <summary>So much may hang over the edge; what is nearly gone has been put aside there.</summary>
    const float kMostOutside = 0.06f, kAside = 0.9f;

    /// <summary>Letters by which one knows somebody.</summary>
    const int kKnownBy = 9;

    /// <param name="me">Others may walk out of the window with their names.</param>
    internal static void Run(List<FramePart> parts, List<Finding> findings, Node? me)
    {
        foreach (var part in parts)
        {
            if (part.Graphic is not Label { Text: not "" } label || part.Strength < 0.5f) continue;
            var (text, cutsWords, size, letters) = label.Fitted;
            var box = Painter.ToSkia(part.Placing).MapRect(letters);
            if (box.Width < 1 || !box.IntersectsWith(Renderer.Place.Seen)) continue;
            bool isCut = cutsWords || (text.EndsWith('…') && !label.Text.EndsWith('…')) || IsCutName(label);
            if (isCut) findings.Add(new("cut", label.Node, $"{label.Text} > {text}", null, 0, box));
            if (size * part.Scale / Screen.PixelScale < kSmallest) findings.Add(new("small", label.Node, label.Text, null, 0, box));
            bool isMine = me != null && Elements.IsAtOrBelow(label.Node, me);
            if (part.InWorld && !isMine || Scrolls(label.Node)) continue;
            if (Outside(box) is > kMostOutside and < kAside and var share) findings.Add(new("outside", label.Node, label.Text, null, share, box));
        }
    }

    /// <summary>A longer name that ends in ".." can still be told from others.</summary>
    static bool IsCutName(Label label) =>
        label.Text.EndsWith("..", StringComparison.Ordinal) && !label.Text.EndsWith("...", StringComparison.Ordinal) && !label.Text.Contains(' ')
        && label.Text.Length - "..".Length < kKnownBy && label.Node.GetAbove<MayCut>() == null;

    /// <summary>The player can bring it into the window himself.</summary>
    internal static bool Scrolls(Node node) => node.GetAbove<ScrollView>() != null;

    internal static float Outside(SKRect box)
    {
        var inside = SKRect.Intersect(box, Renderer.Place.Seen);
        return box.Width * box.Height == 0 ? 0 : 1 - inside.Width * inside.Height / (box.Width * box.Height);
    }
}
