using Client;

namespace VelMora;

/// <summary>Marks a control that guided tours can highlight, by an id and the name of its screen.</summary>
public sealed class TutorialItem : Component
{
    /// <summary>Canvas order of highlighted controls, just above the dark overlay of the tour.</summary>
    const int kHighlightOrder = 96;

    /// <summary>The control to highlight, which lies inside this node; null if it is this node itself.</summary>
    [Field] Node? rectToHighlight;

    [Field] public string id = "";
    [Field] public string screen = "";

    Button? m_itemButton;

    /// <summary>A tab, an input field or a toggle; null for other controls.</summary>
    Component? m_selectableItem;
    Canvas? tutorialCanvas;
    PopUp? mScreen;

    public Node HighlightedNode => rectToHighlight ?? Node;

    /// <summary>False if the control has a canvas of its own, and so can't be raised above the dark overlay.</summary>
    public bool CanBeRaised => Node.Get<Canvas>() == null;

    /// <summary>True if the control is visible, and no other screen lies above its own.</summary>
    public bool IsInFront => HighlightedNode.IsActive && (mScreen is null || mScreen == UIManager.Instance.GetTopScreen());

    protected override void OnCreated()
    {
        m_itemButton = HighlightedNode.Get<Button>();
        if (m_itemButton != null) m_itemButton.Tapped += () => TutorialManager.Instance?.OnItemUsed(this);
        m_selectableItem = (Component?)HighlightedNode.Get<TabButton>() ?? (Component?)HighlightedNode.Get<InputField>() ?? HighlightedNode.Get<Toggle>();
    }

    protected override void OnEnabled()
    {
        mScreen = Node.GetAbove<PopUp>();
        TutorialManager.Instance?.AddTutorialItem(this);
    }

    protected override void OnDisabled() => TutorialManager.Instance?.RemoveTutorialItem(this);

    public void EnableButton(bool enabled)
    {
        if (m_itemButton != null) m_itemButton.Interactable = enabled;
        if (m_selectableItem is InputField field) field.Interactable = enabled;
        if (m_selectableItem is Toggle toggle) toggle.Interactable = enabled;
    }

    /// <summary>Returns what a tap on the control does. In a tab, the button is only decoration.</summary>
    public Action? GetButtonClickAction() => m_selectableItem switch
    {
        TabButton tab => tab.SelectTab,
        InputField field => field.Focus,
        Toggle toggle => () => toggle.IsOn = !toggle.IsOn,
        _ => m_itemButton is { } button ? button.Tap : null,
    };

    /// <summary>Raises the control above the dark overlay, unless it has a canvas of its own.</summary>
    public void SetupTutorialMode()
    {
        if (!CanBeRaised) return;
        tutorialCanvas = Node.Add<Canvas>();
        tutorialCanvas.Order = kHighlightOrder;
    }

    public void CleanupTutorialMode()
    {
        if (tutorialCanvas.IsAlive()) tutorialCanvas.Destroy();
        tutorialCanvas = null;
    }
}
