/*
 * Builds a dialog as a tree of nodes under a root of its own and returns a task for the answer. A
 * tap on a button destroys the whole tree and completes the task with that button's text.
 */
namespace Engine;

/// <summary>The dialog of <see cref="Device.Ask"/>. It appears above every screen and stays when the scene changes.</summary>
static class Question
{
    const int kButtonRowWidth = 780, kMaxButtonWidth = 360, kButtonGap = 20;

    /// <summary>
    /// Only a tap completes the task, so pass at least one button. Buttons with equal texts give
    /// the same answer.
    /// </summary>
    internal static Task<string> Ask(string title, string text, string[] buttons)
    {
        var answer = new TaskCompletionSource<string>();
        var root = AddNode("Question", parent: null, "stretch");
        root.Lasts = true;
        root.Add<Canvas>().Order = int.MaxValue;
        // Extends beyond the screen on all sides, as behind other popups.
        AddNode("Dim", root, "stretch -500 -500 -500 -500").Add<Panel>().Style = "dim";
        var card = AddNode("Card", root, "center 900 520");
        card.Add<Panel>().Style = "popup";
        AddLabel(AddNode("Title", card, "wide-top 40 40 -30 90"), "title", title);
        AddLabel(AddNode("Text", card, "stretch 60 60 130 170"), "body", text);
        for (var i = 0; i < buttons.Length; i++)
        {
            var label = buttons[i];
            var width = kButtonRowWidth / buttons.Length;
            // Centers the row: two buttons get 390 units each, with middles at -195 and 195; four
            // get 195 each, from -292.5 to 292.5.
            var middle = (i + 0.5f) * width - kButtonRowWidth / 2;
            // Some cultures would write -292.5 with a comma. A lone button is capped at 360 units;
            // four get 195 - 20 = 175.
            var rect = FormattableString.Invariant($"bottom {middle} 40 {Math.Min(kMaxButtonWidth, width - kButtonGap)} 104");
            var button = AddNode(label, card, rect).Add<Button>();
            button.Style = i == 0 ? "primary" : "quiet";
            button.Text = label;
            button.Tapped += () =>
            {
                // Comes first because code awaiting the answer may continue inside TrySetResult.
                root.Destroy();
                answer.TrySetResult(label);
            };
        }
        return answer.Task;
    }

    static Node AddNode(string name, Node? parent, string rect)
    {
        var node = new Node(name, parent);
        node.TakeRect(Rect.Parse(rect)!);
        return node;
    }

    static void AddLabel(Node node, string style, string text)
    {
        var label = node.Add<Label>();
        label.Style = style;
        label.Text = text;
        label.Align = Align.Center;
        label.Wrap = true;
    }
}
