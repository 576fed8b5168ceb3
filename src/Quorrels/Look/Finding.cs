using System.Text.Json.Nodes;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Something on the screen that the player can't read, press or see properly.</summary>
/// <param name="What">The type of fault in one word, see <c>docs/drive.md</c>.</param>
/// <param name="Node">The node with the fault.</param>
/// <param name="Text">Text of a label, followed by the visible rest if the text is cut off; empty for other nodes.</param>
/// <param name="By">Another node that causes the fault, for example by covering this one; null if there is none.</param>
/// <param name="Share">Share of the node that can't be seen or tapped; 0 if that isn't measured.</param>
/// <param name="Box">Position of the fault, in pixels of the screenshot.</param>
sealed record Finding(string What, Node Node, string Text, Node? By, float Share, SKRect Box)
{
    /// <summary>Whether this is the same fault at another time, even if another node causes it then.</summary>
    internal bool IsSameAs(Finding other) => What == other.What && Node == other.Node;

    public override string ToString()
    {
        string text = Text != "" ? $" \"{Text}\"" : "";
        string cause = By != null ? $" by {By.Path}" : "";
        return $"{What} {Node.Path}{text}{cause}";
    }

    internal JsonObject ToJson()
    {
        var json = new JsonObject { ["what"] = What, ["path"] = Node.Path };
        if (Text != "") json["text"] = Text;
        if (By != null) json["by"] = By.Path;
        if (Share > 0) json["share"] = MathF.Round(Share, 2);
        json["at"] = $"{Box.Left:0} {Box.Top:0} {Box.Width:0} {Box.Height:0}";
        return json;
    }
}
