/*
 * Fills one row of the skin list from a SkinRowData. SkinSelectorScreen calls SetData whenever the
 * list asks for a cell, and a tap goes back to the screen through onRowClick, where it is decided
 * whether to equip the skin, offer it for sale or explain the lock.
 */
using QZ_MiniTasks;

namespace Client;

/// <summary>Row in the list of a hero's skins.</summary>
public sealed class SkinRowCellView : BaseCellView
{
    [Field] Image m_heroIcon = null!;
    [Field] Node m_selectedState = null!;
    [Field] Node m_selectedTick = null!;
    [Field] Label m_nameTxt = null!;
    [Field] Node m_purchaseInfoContainer = null!;
    [Field] Image m_priceIcon = null!;
    [Field] Label m_priceTxt = null!;
    [Field] Node m_lock = null!;
    [Field] Label m_lockText = null!;
    [Field] Panel mFace = null!;
    [Field] CustomButtonView m_rowBtn = null!;

    public void SetData(SkinRowData skinRowData, Action<SkinRowData> onRowClick)
    {
        data = skinRowData;
        m_heroIcon.Sprite = IconManager.Instance.GetIconSprite(skinRowData.Skin.Image);
        m_nameTxt.Text = skinRowData.Name.ToUpperInvariant();
        m_selectedState.Active = m_selectedTick.Active = skinRowData.IsEquipped();
        mFace.ShowRarity(skinRowData.Skin.SkinRarity);
        bool isOwned = skinRowData.IsOwned(), isUnlocked = skinRowData.IsUnlocked;
        // IsUnlocked is true for an owned skin, so price and lock never show together: an owned
        // skin shows neither, an unlocked one not yet owned its price, and a locked one the lock.
        m_purchaseInfoContainer.Active = !isOwned && isUnlocked;
        m_lock.Active = !isUnlocked;
        if (skinRowData.Skin.ItemElement is { } item)
        {
            m_priceIcon.Node.Active = item.DefaultPrice > 0;
            m_priceIcon.Sprite = AssetBundleManager.Instance.GetCurrencySprite(item.DefaultCurrencyType);
            // A price of 0 hides the currency icon and shows the free text instead of an amount.
            m_priceTxt.Text = item.DefaultPrice > 0 ? item.CurrentPriceStr : QZ_UI_Screen_Strings.FREE;
        }
        m_lockText.Text = skinRowData.LockText;
        m_rowBtn.Init(text: "", AudioClipHandler.ClickDefault, () => onRowClick(skinRowData));
    }
}
