namespace VelMora;

/// <summary>The frame round what a guided tour shows; it takes the taps in its place.</summary>
public sealed class TutorialHighlightItem : Component
{
    [Field] Button m_itemButton = null!;

    Action? buttonAction;
    TutorialItem? m_tutorialItem;

    protected override void OnCreated() => m_itemButton.Tapped += OnItemBtnClick;

    /// <summary>Put away, it lets go of what it framed.</summary>
    protected override void OnDisabled()
    {
        m_tutorialItem?.CleanupTutorialMode();
        (buttonAction, m_tutorialItem) = (null, null);
    }

    void OnItemBtnClick() => buttonAction?.Invoke();

    public void Init(Action? buttonAction, TutorialItem tutorialItem)
    {
        (this.buttonAction, m_tutorialItem) = (buttonAction, tutorialItem);
        tutorialItem.SetupTutorialMode();
    }
}
