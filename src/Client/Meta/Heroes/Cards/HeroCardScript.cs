namespace Client;

/// <summary>Small card of a hero, with name, class and rarity.</summary>
public class HeroCardScript : Component
{
    [Field] Panel m_rarityBG = null!;
    [Field] Image m_rarityTextureBG = null!;
    [Field] List<Sprite> m_starBG = [];
    [Field] Node m_legMat = null!;
    [Field] protected Image m_starIcon = null!;
    /// <summary>Name and class icon are missing on cards that are too small for them.</summary>
    [Field] Label? m_starNameTxt;
    [Field] Image? m_starTypeIcon;

    public void SetInfo(HeroData? data)
    {
        if (data is null) return;
        m_starNameTxt?.Text = data.HeroName.ToUpperInvariant();
        m_starTypeIcon?.Sprite = IconManager.Instance.GetHeroTypeFlatIcon((int)data.Type);
        m_starIcon.Sprite = IconManager.Instance.GetHeroIconSprite(data.HeroName, isProfile: true);
        HeroLook.SetTextureColor(m_rarityBG, data.ItemRarity);
        int background = data.ItemRarity switch { ItemRarity.Legendary => 1, ItemRarity.Iconic => 2, _ => 0 };
        m_rarityTextureBG.Sprite = m_starBG[background];
        m_legMat.Active = data.ItemRarity == ItemRarity.Legendary;
    }
}
