namespace Client;

/// <summary>Picture and name of a tab, set where the tab is placed.</summary>
public sealed class IconTabLook : Component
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
