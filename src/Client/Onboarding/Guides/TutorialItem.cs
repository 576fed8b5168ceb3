using Client;

namespace VelMora;

/// <summary>Marks a control that guided tours can show, by an id and the name of its screen.</summary>
public sealed class TutorialItem : Component
{
    /// <summary>Just above the tour's darkness.</summary>
    const int kLifted = 96;

    /// <summary>The one on its own node, if no other is named.</summary>
    [Field] Button? m_itemButton;

    [Field] public string id = "";
    [Field] public string screen = "";

    Canvas? tutorialCanvas;
    PopUp? mScreen;

    /// <summary>Nothing lies over its screen.</summary>
    public bool IsInFront => mScreen is null || mScreen == UIManager.Instance.GetTopScreen();

    protected override void OnCreated() => m_itemButton ??= Node.Get<Button>();

    protected override void OnEnabled()
    {
        mScreen = Node.GetAbove<PopUp>();
        TutorialManager.Instance?.AddTutorialItem(this);
    }

    protected override void OnDisabled() => TutorialManager.Instance?.RemoveTutorialItem(this);

    public void EnableButton(bool enabled)
    {
        if (m_itemButton != null) m_itemButton.Interactable = enabled;
    }

    public Action? GetButtonClickAction() => m_itemButton is { } button ? button.Tap : null;

    /// <summary>It is seen undimmed and can be tapped; what has a place of its own keeps it.</summary>
    public void SetupTutorialMode()
    {
        if (Node.Get<Canvas>() != null) return;
        tutorialCanvas = Node.Add<Canvas>();
        tutorialCanvas.Order = kLifted;
    }

    public void CleanupTutorialMode()
    {
        if (tutorialCanvas.IsAlive()) tutorialCanvas.Destroy();
        tutorialCanvas = null;
    }
}
