namespace Client;

/// <summary>What a thing on offer looks like.</summary>
static class OfferGoods
{
    static GameManager Game => GameManager.GetInstance();

    /// <summary>How the hero or outfit is dressed on the figure; null for what is neither.</summary>
    public static string? FigureOf(string itemId) => SkinOf(itemId) is { } skin ? $"{skin.SkinName}_primary"
        : HeroOf(itemId) is { } hero ? $"{hero.BaseHeroData.DefaultSkinName}_primary"
        : null;

    public static Sprite? IconOf(string itemId) => itemId is GameElementCurrencyType.Gold or GameElementCurrencyType.Gem ? Content.Get<Sprite>(itemId)
        : SkinOf(itemId) is { } skin ? IconManager.Instance.GetIconSprite(skin.Image)
        : HeroOf(itemId) is { } hero ? HeroLook.Token(hero)
        : IconManager.Instance.GetIconSprite(GameElementManager.GetGameElementById(itemId)?.Image);

    /// <summary>What stands on a price; a clip is one too.</summary>
    public static Sprite? CoinOf(string currency) =>
        currency == GameElementCurrencyType.Ad ? Content.Get<Sprite>(currency) : AssetBundleManager.Instance.GetCurrencySprite(currency);

    public static HeroSkinData? SkinOf(string itemId) => Game.SkinManager?.Configuration.GetSkin(itemId);
    public static IHeroConfig? HeroOf(string itemId) => Game.HeroManager?.BuildHeroConfigForHeroToken(itemId);
}
