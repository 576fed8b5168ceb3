namespace Client;

/// <summary>Gives each use of a shared template its own icon and text.</summary>
public sealed class IconAndTerm : Component
{
    [Field] Image mIcon = null!;
    [Field] Label mText = null!;
    [Field] Sprite? Icon;
    [Term] string? Term;

    protected override void OnCreated()
    {
        mIcon.Sprite = Icon;
        if (Term != null) mText.Term = Term;
    }
}
