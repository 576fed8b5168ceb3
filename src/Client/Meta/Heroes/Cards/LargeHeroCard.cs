namespace Client;

/// <summary>Base class for large hero cards, which show figure, name, class, rarity and level.</summary>
public abstract class LargeHeroCard : Component
{
    [Field] protected float m_selectedScale = 1.1f;
    [Field] protected PlayerLevelWidget mStars = null!;
    [Field] protected Label m_starNameTxt = null!;
    [Field] protected Label m_starRairtyTxt = null!;
    [Field] protected Image m_starTypeIcon = null!;
    [Field] protected Image m_heroIcon = null!;
    [Field] protected Image m_rarityBG = null!;
    [Field] protected Node m_selectSprite = null!;
    [Field] protected CustomButtonView m_btn = null!;
    [Field] Studs mStuds = null!;

    public void SetStarInfo(int level) => mStars.SetStarInfo(level);

    protected virtual void ShowHero(IPlayerHero hero)
    {
        var config = hero.Configuration;
        m_starNameTxt.Text = config.HeroName.ToUpperInvariant();
        m_starRairtyTxt.Text = HeroLook.RarityLabel(config);
        m_starRairtyTxt.Color = HeroLook.TextColor(HeroLook.ShownRarity(config));
        m_starTypeIcon.Sprite = IconManager.Instance.GetHeroTypeIcon((int)config.HeroClass);
        // The card has the colour of the hero's real rarity. The label and the studs show ShownRarity, which can differ.
        m_rarityBG.Sprite = Content.Get<Sprite>("hero_card_" + HeroLook.Key(hero.Rarity));
        m_heroIcon.Sprite = HeroLook.Figure(hero);
        SetStarInfo(config.Level);
        mStuds.Show(HeroLook.ShownRarity(config));
    }
}
