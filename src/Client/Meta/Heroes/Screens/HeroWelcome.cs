using Quorrels.UI.Screens;

namespace Client;

/// <summary>Brings a hero to the player: the price, the purchase, and the big entrance.</summary>
static class HeroWelcome
{
    public static void Offer(IPlayerHero hero, OfferPack offer, Action onJoined)
    {
        var config = hero.Configuration;
        GenericPurchaseView.Open(new PurchaseAlertViewArgs
        {
            header = ScriptLocalization.Get("UNLOCK NOW"),
            subHeader = config.HeroName.ToUpperInvariant(),
            message = ScriptLocalization.Get(config.Description),
            fgUrl = config.HeroName.ToUpperInvariant(),
            leftBtnIcon = offer.DefaultCurrencyType,
            leftBtnTxt = offer.GetCurrentPriceAsString(offer.DefaultCurrencyType),
            leftBtnClicked = () => Buy(config, offer, onJoined),
        });
    }

    /// <summary>New heroes and skins step through the paper, one after the other.</summary>
    public static void Reveal(List<string> newcomers, Action<bool>? onClosed = null) =>
        UIManager.Instance.QueuePush(ScreenId.CharacterRevealScreenId, new() { ["NewHero"] = newcomers, ["callback"] = onClosed });

    /// <summary>Whoever came with a purchase or out of a crate makes his entrance.</summary>
    public static void RevealNewcomers()
    {
        if (GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.TakeNewcomers() is { Count: > 0 } newcomers) Reveal(newcomers);
    }

    static void Buy(IHeroConfig hero, OfferPack offer, Action onJoined) => PurchaseFlow.Buy(offer, offer.DefaultCurrencyType, response =>
    {
        if (!response.IsSuccess) return;
        GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
        onJoined();
        RevealNewcomers();
    }, () => GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.IsHeroUnlocked(hero) == true);
}
