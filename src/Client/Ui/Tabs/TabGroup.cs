namespace Client;

/// <summary>A strip of tabs, one of which is selected. Shows the page of that tab, if it has one.</summary>
public sealed class TabGroup : Component
{
    [Field] List<Node> tabScreens = [];
    [Field] ButtonWithFontProperty tabButtonProperties = new();
    [Field] bool useFirstTabScreenAsDefault;
    [Field] bool selectFirstTabOnEnable;
    [Field] bool doTabScale;
    [Field] float tabscale = 1;
    [Field] int sortingOrder;
    [Field] Action<int, Node?>? onTabChanged;

    /// <summary>The tabs in the order of their nodes, so that a tab has the same index in this list as its node has in the strip.</summary>
    readonly List<TabButton> tabButtons = [];

    /// <summary>Notification badges of tabs that haven't been added yet, by index. Most tabs are added only in their first frame.</summary>
    readonly Dictionary<int, bool> mEarlyBadges = [];
    TabButton? selectedTab;

    protected override void OnFirstFrame()
    {
        // Most tabs add themselves only in their own first frame. While there are none, this selects nothing, and the screen selects a tab later.
        if (selectedTab == null) SelectTab(index: 0);
    }

    protected override void OnEnabled()
    {
        if (selectFirstTabOnEnable && selectedTab != null) SelectTab(index: 0);
    }

    public void Init(Action<int, Node?> callback) => onTabChanged = callback;

    /// <param name="raiseCallback">False to select only the button. The page of the previous tab then stays open.</param>
    public void SelectTab(int index = 0, bool raiseCallback = true)
    {
        if (index >= 0 && index < tabButtons.Count) OnTabSelected(tabButtons[index], raiseCallback);
    }

    public void SelectTab(TabButton button) => SelectTab(tabButtons.IndexOf(button));

    public void OnTabSelected(TabButton button, bool raiseCallback = true)
    {
        if (button == selectedTab) return;
        if (selectedTab != null)
        {
            selectedTab.Deselect();
            SetEnlarged(selectedTab, isSelected: false);
        }
        selectedTab = button;
        ResetTabs();
        button.Select();
        SetEnlarged(button, isSelected: true);
        button.SetSelectedUI(tabButtonProperties);
        if (raiseCallback) SwitchPage(button.Node.Index);
    }

    /// <summary>Gives every tab but the selected one its normal look.</summary>
    public void ResetTabs()
    {
        foreach (var button in tabButtons)
            if (button != selectedTab) button.SetNormalUI(tabButtonProperties);
    }

    public int GetSelectedTabIndex() => selectedTab?.Node.Index ?? 0;
    public Node? GetTabScreen(int index) => index < tabScreens.Count ? tabScreens[index] : null;
    public List<Node> GetTabScreens() => tabScreens;
    public List<TabButton> GetTabButtonList() => tabButtons;
    public int GetTabCount() => tabButtons.Count;
    public void ShowTab(int index, bool visible) => tabButtons[index].Node.Active = visible;

    public void HideTabAtIndex(int index)
    {
        if (index < tabButtons.Count) tabButtons[index].Node.Active = false;
        if (index < tabScreens.Count) tabScreens[index].Active = false;
    }

    public void EnableTabAtIndex(int index) => tabButtons[index].Node.Active = true;
    public void SetTabNotificationBadge(int index, int count) => SetTabNotificationBadge(index, count != 0);

    public void SetTabNotificationBadge(int index, bool show)
    {
        if (index < tabButtons.Count) tabButtons[index].SetNotificationIndicator(show);
        else mEarlyBadges[index] = show;
    }

    public void SetTabIcon(int index, Sprite? sprite) => tabButtons[index].SetTabIcon(sprite);

    public void SetTabButtonProperties(TabGroupData data)
    {
        tabButtonProperties = data;
        ResetTabs();
        selectedTab?.SetSelectedUI(data);
    }

    public void Subscribe(TabButton button)
    {
        if (tabButtons.Contains(button)) return;
        AddTabButtons(button);
        button.SetNormalUI(tabButtonProperties);
        if (mEarlyBadges.Remove(tabButtons.Count - 1, out bool show)) button.SetNotificationIndicator(show);
    }

    public void AddTabButtons(TabButton button) => tabButtons.Add(button);

    /// <summary>Clears the selection, so that selecting the same tab again counts as a change.</summary>
    public void ResetTab() => selectedTab = null;

    void SwitchPage(int chosen)
    {
        // Some strips have no pages. Their screens show the content themselves.
        if (tabScreens.Count == 0)
        {
            onTabChanged?.Invoke(chosen, null);
            return;
        }
        var page = GetTabScreen(chosen);
        if (page == null && useFirstTabScreenAsDefault) page = tabScreens[0];
        // Compares the pages and not their indexes, since several tabs may share a page.
        foreach (var other in tabScreens)
            if (other != page) other.Active = false;
        if (page == null) return;
        page.Active = true;
        onTabChanged?.Invoke(chosen, page);
    }

    void SetEnlarged(TabButton button, bool isSelected)
    {
        if (!doTabScale) return;
        float scale = isSelected ? tabscale : 1;
        int order = isSelected ? sortingOrder + 1 : sortingOrder;
        if (button.Node.Children is [var face, ..]) face.Scale = new(scale);
        if (button.Node.Get<Canvas>() is { } canvas) canvas.Order = order;
    }
}
