namespace Client;

/// <summary>Finds the images and definitions of items.</summary>
static class OfferGoods
{
    static GameManager Game => GameManager.GetInstance();

    /// <summary>Skin of the figure that shows an outfit or the hero of a token; null for other items.</summary>
    public static string? FigureOf(string itemId)
    {
        if (SkinOf(itemId) is { } skin) return $"{skin.SkinName}_primary";
        return HeroOf(itemId) is { } hero ? $"{hero.BaseHeroData.DefaultSkinName}_primary" : null;
    }

    public static Sprite? IconOf(string itemId)
    {
        if (itemId is GameElementCurrencyType.Gold or GameElementCurrencyType.Gem) return Content.Get<Sprite>(itemId);
        if (SkinOf(itemId) is { } skin) return IconManager.Instance.GetIconSprite(skin.Image);
        if (HeroOf(itemId) is { } hero) return HeroLook.Token(hero);
        return IconManager.Instance.GetIconSprite(GameElementManager.GetGameElementById(itemId)?.Image);
    }

    /// <summary>Icon of the currency on a price. Ads count as a currency, too.</summary>
    public static Sprite? CoinOf(string currency) =>
        currency == GameElementCurrencyType.Ad ? Content.Get<Sprite>(currency) : AssetBundleManager.Instance.GetCurrencySprite(currency);

    public static HeroSkinData? SkinOf(string itemId) => Game.SkinManager?.Configuration.GetSkin(itemId);

    /// <summary>The hero to whom a token belongs; null for other items.</summary>
    public static IHeroConfig? HeroOf(string itemId) => Game.HeroManager?.BuildHeroConfigForHeroToken(itemId);
}
