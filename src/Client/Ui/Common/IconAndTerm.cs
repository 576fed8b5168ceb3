namespace Client;

/// <summary>Sets icon and text of a shared template in the place where it is used.</summary>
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
