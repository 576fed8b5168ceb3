namespace Client;

/// <summary>A cell of the wardrobe, for a colour or a part of an outfit.</summary>
public sealed class CustomizePartCellView : PoolableGridCellView
{
    [Field] Image? m_colorIcon;
    [Field] Image? m_partIcon;
    [Field] Image? m_baseBG;
    [Field] Image? m_ownedCircle;
    [Field] Image? m_equippedColorIcon;
    [Field] Image? m_equippedPartIcon;
    [Field] Node? m_selectedState;
    [Field] Node? m_usedState;
    [Field] Node? m_partViewState;
    Image? m_equippedIcon;

    public Image? Base => m_baseBG;

    /// <summary>Shows or hides the icon of a colour. The icon of a part stays as it is.</summary>
    public void SetColorIcon(bool value, Color color)
    {
        if (m_colorIcon == null) return;
        m_colorIcon.Color = color;
        m_colorIcon.Node.Active = value;
        if (!value) return;
        m_equippedIcon = m_equippedColorIcon;
        ShowPartViewState(false);
    }

    /// <summary>Shows or hides the icon of a part, which replaces that of a colour.</summary>
    public void SetPartIcon(bool value, Sprite? sprite)
    {
        if (m_partIcon == null) return;
        if (sprite != null) m_partIcon.Sprite = sprite;
        m_partIcon.Node.Active = value;
        if (!value) return;
        m_equippedIcon = m_equippedPartIcon;
        SetColorIcon(value: false, Color.White);
        ShowPartViewState(true);
    }

    public void SetSelectedState(bool value) => Show(m_selectedState, value);
    public void SetUsedState(bool value) => Show(m_usedState, value);
    public void ShowPartViewState(bool value) => Show(m_partViewState, value);
    public void SetEquippedState(bool value) => Show(m_equippedIcon?.Node, value);

    public void SetOwnedState(bool value, Sprite? sprite)
    {
        if (m_ownedCircle == null) return;
        if (sprite != null) m_ownedCircle.Sprite = sprite;
        m_ownedCircle.Node.Active = value;
    }

    static void Show(Node? node, bool value)
    {
        if (node != null) node.Active = value;
    }
}
