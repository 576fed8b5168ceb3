namespace Client;

/// <summary>
/// Lies on the main button of a page without a ring, or round it: the <see cref="MainKey"/> presses it. It never spends or quits. On one with a ring it
/// tells what else the key must know.
/// </summary>
public sealed class MainButton : Component
{
    static readonly List<MainButton> sThere = [];

    /// <summary>The key still presses it where a match is just over.</summary>
    [Field] bool mEndsMatch;

    /// <summary>Who presses one key after the other through what he is told is not on his way into a match.</summary>
    [Field] bool mBeginsMatch;

    /// <summary>While this one stands beside it there is a choice, and no main button.</summary>
    [Field] Node? mUnless;

    internal bool EndsMatch => mEndsMatch;
    internal bool BeginsMatch => mBeginsMatch;

    /// <param name="page">None is for what lies on no page, such as the guided tours.</param>
    internal static IEnumerable<Button?> MarkedOn(PopUp? page) => sThere
        .Where(mark => mark.mUnless is not { IsActive: true } && mark.Node.GetAbove<PopUp>() == page).Select(mark => mark.Node.GetBelow<Button>());

    internal static MainButton? Of(Button button) => button.Node.GetAbove<MainButton>() is { Enabled: true } mark ? mark : null;

    protected override void OnEnabled() => sThere.Add(this);

    protected override void OnDisabled() => sThere.Remove(this);
}
