namespace Client;

/// <summary>The picture and the words of a shared piece, set where it is placed.</summary>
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
