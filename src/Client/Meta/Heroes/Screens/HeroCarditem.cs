using Client;

namespace Quorrels.UI.Screens;

/// <summary>The small card of a hero on other screens: who he is, how rare, which level.</summary>
public sealed class HeroCarditem : Component
{
    [Field] Panel m_rarityBG = null!;
    [Field] Image m_starIcon = null!;
    [Field] Label m_starNameTxt = null!;
    [Field] Image m_starTypeIcon = null!;
    [Field] StarBadge? m_stars;

    /// <param name="skinName">Shown instead of his own look, if there is a picture of it.</param>
    public void SetItemInfo(IHeroConfig config, string skinName = "")
    {
        SetInfo(config.BaseHeroData, skinName);
        if (m_stars != null) m_stars.SetStarInfo(config.Level);
    }

    public void SetInfo(HeroData data, string skinName = "")
    {
        m_starNameTxt.Text = data.HeroName.ToUpperInvariant();
        m_starTypeIcon.Sprite = IconManager.Instance.GetHeroTypeIcon((int)data.Type);
        m_starIcon.Sprite = IconManager.Instance.GetIconSprite(skinName) ?? IconManager.Instance.GetHeroIconSprite(data.HeroName, true);
        m_rarityBG.Style = "card-" + HeroLook.Key(data.ItemRarity);
    }
}
