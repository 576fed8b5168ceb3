using System.Text.Json.Nodes;
using Engine;
using SkiaSharp;

namespace Quorrels;

/// <summary>Something that the player can't read, press or see as he should.</summary>
/// <param name="What">One word for its kind, see <c>docs/drive.md</c>.</param>
/// <param name="Node">Who suffers.</param>
/// <param name="Text">What it says, if it says something.</param>
/// <param name="By">Who lies on it.</param>
/// <param name="Share">How much of it is lost.</param>
/// <param name="Box">Where, in pixels of the picture.</param>
sealed record Finding(string What, Node Node, string Text, Node? By, float Share, SKRect Box)
{
    /// <summary>The same fault in another picture, whoever lies on it there.</summary>
    internal bool IsSameAs(Finding other) => What == other.What && Node == other.Node;

    public override string ToString() => $"{What} {Node.Path}{(Text != "" ? $" \"{Text}\"" : "")}{(By != null ? $" by {By.Path}" : "")}";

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
