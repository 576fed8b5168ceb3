namespace Client;

/// <summary>A tab of a <see cref="TabGroup"/>.</summary>
public sealed class TabButton : Component
{
    const float kDeselectedTextScale = 0.8f, kScaleTime = 0.2f, kLockedAlpha = 0.5f;

    [Field] TabGroup? tabGroup;
    [Field] Image? m_background;
    [Field] Label? m_tabText;
    [Field] Image? m_tabIcon;
    [Field] bool changeTabIconColor;
    [Field] FadeGroup? m_canvasCG;

    /// <summary>Background of the tab. Despite its name, it is also used while the tab isn't selected, but with another colour.</summary>
    [Field] Graphic? m_selectedBg;

    /// <summary>Shadow of the background, shown only while the tab isn't selected.</summary>
    [Field] Shadow? m_selectedBgShadow;
    [Field] Node? m_notificationIndicator;
    [Field] Node? m_selectedPointer;
    [Field] bool m_scaleTextAnimation;
    [Field] public Action? onTabSelected;
    [Field] public Action? onTabDeSelected;

    protected override void OnFirstFrame()
    {
        // The background extends beyond the safe area to the left edge of the screen.
        if (SafeArea_UGUI.IsSafeAreaApplied()) m_background?.Rect.Left(-Screen.SafeArea.X);
        tabGroup?.Subscribe(this);
    }

    protected override void OnPointerClick(Pointer p)
    {
        bool isLocked = m_canvasCG is { Touchable: false };
        if (!isLocked) SelectTab();
    }

    // Restores the normal look, in case something has changed it while the pointer was over the tab.
    protected override void OnPointerExit(Pointer p) => tabGroup?.ResetTabs();

    public void InitTab(TabGroup group) => tabGroup = group;

    public void SelectTab() => tabGroup?.OnTabSelected(this);

    public void Select()
    {
        onTabSelected?.Invoke();
        ScaleText(1);
    }

    public void Deselect()
    {
        onTabDeSelected?.Invoke();
        ScaleText(kDeselectedTextScale);
    }

    public void SetNormalUI(ButtonWithFontProperty look) =>
        ApplyLook(look.normalFont, look.normalFontColor, look.normalBGColor, look.normalShadowColor, look.normalIconColor, isSelected: false);

    /// <summary>Gives the tab its selected look, and hides its notification badge.</summary>
    public void SetSelectedUI(ButtonWithFontProperty look)
    {
        ApplyLook(look.selectedFont, look.selectedFontColor, look.selectedBGColor, look.selectedShadowColor, look.selectedIconColor, isSelected: true);
        SetNotificationIndicator(false);
    }

    public void SetTabText(string text)
    {
        if (m_tabText != null) m_tabText.Text = text;
    }

    public void SetTabIcon(Sprite? sprite)
    {
        if (m_tabIcon != null && sprite != null) m_tabIcon.Sprite = sprite;
    }

    public void SetTabIconColor(Color color)
    {
        if (m_tabIcon != null && changeTabIconColor) m_tabIcon.Color = color;
    }

    public void SetBackground(Sprite sprite)
    {
        if (m_background != null) m_background.Sprite = sprite;
    }

    public void SetBackgroundColor(Color color)
    {
        if (m_background != null) m_background.Color = color;
    }

    public void SetTextColor(Color color)
    {
        if (m_tabText != null) m_tabText.Color = color;
    }

    public void SetTextFont(Font? font)
    {
        if (m_tabText != null && font != null) m_tabText.Font = font;
    }

    public void SetNotificationIndicator(int count) => SetNotificationIndicator(count != 0);

    public void SetNotificationIndicator(bool show)
    {
        if (m_notificationIndicator != null) m_notificationIndicator.Active = show;
    }

    public void SetTabPointer(bool show)
    {
        if (m_selectedPointer != null) m_selectedPointer.Active = show;
    }

    /// <summary>Locks or unlocks the tab. A locked tab is translucent, ignores clicks and shows its icon, a lock.</summary>
    public void EnableInteract(bool value)
    {
        if (m_canvasCG != null)
        {
            m_canvasCG.Touchable = value;
            m_canvasCG.Alpha = value ? 1 : kLockedAlpha;
        }
        if (m_tabIcon != null) m_tabIcon.Node.Active = !value;
    }

    void ApplyLook(Font? font, Color text, Color background, Color shadow, Color icon, bool isSelected)
    {
        SetTextFont(font);
        SetTextColor(text);
        if (m_selectedBg != null) m_selectedBg.Color = background;
        if (m_selectedBgShadow != null)
        {
            m_selectedBgShadow.Color = shadow;
            m_selectedBgShadow.Enabled = !isSelected;
        }
        SetTabIconColor(icon);
        SetTabPointer(isSelected);
    }

    void ScaleText(float scale)
    {
        if (m_scaleTextAnimation && m_tabText != null) m_tabText.Node.ScaleTo(scale, scale, kScaleTime);
    }
}
