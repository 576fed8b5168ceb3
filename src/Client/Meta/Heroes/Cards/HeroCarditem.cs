using Client;

namespace Quorrels.UI.Screens;

/// <summary>Small card of a player's hero, with its skin and level.</summary>
public class HeroCarditem : HeroCardScript
{
    [Field] PlayerLevelWidget? m_stars;

    /// <param name="skinName">Image of the skin, shown instead of the hero's default look if there is such an image.</param>
    public void SetItemInfo(IHeroConfig config, string skinName = "")
    {
        SetInfo(config.BaseHeroData);
        if (IconManager.Instance.GetIconSprite(skinName) is { } dressed) m_starIcon.Sprite = dressed;
        if (m_stars != null) m_stars.SetStarInfo(config.Level);
    }
}
