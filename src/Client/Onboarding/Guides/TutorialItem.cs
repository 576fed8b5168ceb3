using Client;

namespace VelMora;

/// <summary>Marks a control that guided tours can show, by an id and the name of its screen.</summary>
public sealed class TutorialItem : Component
{
    /// <summary>Just above the tour's darkness.</summary>
    const int kLifted = 96;

    /// <summary>The control itself, where this node holds more than that.</summary>
    [Field] Node? rectToHighlight;

    [Field] public string id = "";
    [Field] public string screen = "";

    Button? m_itemButton;

    /// <summary>A tab, a field or a switch.</summary>
    Component? m_selectableItem;
    Canvas? tutorialCanvas;
    PopUp? mScreen;

    public Node Framed => rectToHighlight ?? Node;

    /// <summary>What has a canvas of its own already stays on it.</summary>
    public bool CanBeLifted => Node.Get<Canvas>() == null;

    /// <summary>It is there to be tapped, and nothing lies over its screen.</summary>
    public bool IsInFront => Framed.IsActive && (mScreen is null || mScreen == UIManager.Instance.GetTopScreen());

    protected override void OnCreated()
    {
        m_itemButton = Framed.Get<Button>();
        if (m_itemButton != null) m_itemButton.Tapped += () => TutorialManager.Instance?.OnItemUsed(this);
        m_selectableItem = (Component?)Framed.Get<TabButton>() ?? (Component?)Framed.Get<InputField>() ?? Framed.Get<Toggle>();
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

    /// <summary>What the player's own tap would do. The button under a tab is only its look.</summary>
    public Action? GetButtonClickAction() => m_selectableItem switch
    {
        TabButton tab => tab.SelectTab,
        InputField field => field.Focus,
        Toggle toggle => () => toggle.IsOn = !toggle.IsOn,
        _ => m_itemButton is { } button ? button.Tap : null,
    };

    /// <summary>It is seen undimmed and can be tapped.</summary>
    public void SetupTutorialMode()
    {
        if (!CanBeLifted) return;
        tutorialCanvas = Node.Add<Canvas>();
        tutorialCanvas.Order = kLifted;
    }

    public void CleanupTutorialMode()
    {
        if (tutorialCanvas.IsAlive()) tutorialCanvas.Destroy();
        tutorialCanvas = null;
    }
}
