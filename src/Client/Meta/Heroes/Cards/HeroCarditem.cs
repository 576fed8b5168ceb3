using Client;

namespace Quorrels.UI.Screens;

/// <summary>The small card of a hero as somebody has him: in his skin, with his level.</summary>
public class HeroCarditem : HeroCardScript
{
    [Field] PlayerLevelWidget? m_stars;

    /// <param name="skinName">Shown instead of his own look, if there is a picture of it.</param>
    public void SetItemInfo(IHeroConfig config, string skinName = "")
    {
        SetInfo(config.BaseHeroData);
        if (IconManager.Instance.GetIconSprite(skinName) is { } dressed) m_starIcon.Sprite = dressed;
        if (m_stars != null) m_stars.SetStarInfo(config.Level);
    }
}
