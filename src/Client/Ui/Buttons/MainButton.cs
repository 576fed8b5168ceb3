namespace Client;

/// <summary>
/// Marks the button that Enter and Space press if no button of the page has a highlight ring, see <see cref="MainKey"/>. Stands on the button's node or on one
/// around it. For a button with a ring, the mark only sets the options below.
/// </summary>
public sealed class MainButton : Component
{
    static readonly List<MainButton> sActive = [];

    /// <summary>True for a button that appears at the end of a match. The key may then press it although the player is still in the match.</summary>
    [Field] bool mEndsMatch;

    /// <summary>
    /// True if the button starts a match or leaves the results. The key then works only some time after its last press, so that a player who skips through
    /// messages doesn't press the button by accident.
    /// </summary>
    [Field] bool mBeginsMatch;

    /// <summary>While this node is active the player has a choice, so there is no main button.</summary>
    [Field] Node? mUnless;

    internal bool EndsMatch => mEndsMatch;
    internal bool BeginsMatch => mBeginsMatch;

    /// <param name="page">Null for buttons outside of all screens, such as those of guided tours.</param>
    internal static IEnumerable<Button?> MarkedOn(PopUp? page) => sActive
        .Where(mark => mark.mUnless is not { IsActive: true } && mark.Node.GetAbove<PopUp>() == page).Select(mark => mark.Node.GetBelow<Button>());

    internal static MainButton? Of(Button button) => button.Node.GetAbove<MainButton>() is { Enabled: true } mark ? mark : null;

    protected override void OnEnabled() => sActive.Add(this);

    protected override void OnDisabled() => sActive.Remove(this);
}
