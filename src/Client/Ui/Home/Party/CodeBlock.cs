/*
 * Holds one slot of the row that CodeBlocks builds: the toy is visible only while it has a letter,
 * and the caret is switched separately.
 */
namespace Client;

/// <summary>One letter of a room code, or the empty space for it.</summary>
public sealed class CodeBlock : Component
{
    const float kHopHeight = 22;

    [Field] Panel mToy = null!;
    [Field] Label mLetter = null!;
    [Field] Node mCaret = null!;

    public void SetStyle(string style) => mToy.Style = style;

    public void ShowCaret(bool show) => mCaret.Active = show;

    public void Show(string letter, float dropFrom, float time)
    {
        // Must be read before the next line changes Active. Only an empty block drops in;
        // replacing a letter just changes the text.
        var isNew = letter != "" && !mToy.Node.Active;
        mToy.Node.Active = letter != "";
        mLetter.Text = letter;
        if (!isNew) return;
        Tween.StopAll(mToy.Node);
        mToy.Node.Position = new(0, dropFrom);
        mToy.Node.MoveTo(0, 0, time).With(Ease.OutBack);
    }

    public void Hop(float after, float time) => mToy.Node.JumpTo(default, kHopHeight, jumps: 1, time).After(after);
}
