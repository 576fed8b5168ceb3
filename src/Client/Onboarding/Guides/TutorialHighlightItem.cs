namespace VelMora;

/// <summary>The frame around a control that a guided tour highlights. It receives the taps instead of the control.</summary>
public sealed class TutorialHighlightItem : Component
{
    [Field] Button m_itemButton = null!;

    Action? buttonAction;
    TutorialItem? m_tutorialItem;

    protected override void OnCreated() => m_itemButton.Tapped += OnItemBtnClick;

    /// <summary>Releases the control when the frame goes back to its pool.</summary>
    protected override void OnDisabled()
    {
        m_tutorialItem?.CleanupTutorialMode();
        buttonAction = null;
        m_tutorialItem = null;
    }

    void OnItemBtnClick() => buttonAction?.Invoke();

    public void Init(Action? buttonAction, TutorialItem tutorialItem)
    {
        this.buttonAction = buttonAction;
        m_tutorialItem = tutorialItem;
        tutorialItem.SetupTutorialMode();
    }
}
