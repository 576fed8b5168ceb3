using Api;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Sells crates and offers in the shop and in offer popups: the player waits, gets what he bought, or hears why not.</summary>
static class ShopCounter
{
    const int kOfferMessage = 3;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    /// <summary>Shows what was bought in the shop's own way; null shows it card by card.</summary>
    public delegate bool ShowGoods(IReadOnlyList<Reward> rewards);

    /// <param name="uiType">By which kind of door the player came, for the record.</param>
    public static void CratePurches(CrateData crate, string location, Action<bool> done, string uiType = "Crates") =>
        GemQuestion.Before(crate, crate.DefaultCurrencyType, () => BuyCrate(crate, location, done, uiType), () => done(false));

    static void BuyCrate(CrateData crate, string location, Action<bool> done, string uiType)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        LogInteractionEvent(BuyingOf(crate), location, crate.Name, uiType);
        GameManager.GetInstance().CrateManager!.PurchaseCrate(crate, crate.DefaultCurrencyType, response =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (response.IsSuccess) OpenCards(RewardsOf(response.ItemResponse!), crate.Image, crate.Name);
            else PurchaseUIController.Explain(response, crate.DefaultCurrencyType);
            done(response.IsSuccess);
        });
    }

    /// <summary>Brings the crate of the day back, for a ticket or gems. Whoever agrees knows that he pays the crate itself once more.</summary>
    public static void RestockPurchase(OfferPack crate, string location, Action<bool> done)
    {
        var game = GameManager.GetInstance();
        var crates = game.CrateManager!;
        var reset = crates.GetCrateResetTimerPurchaseElement()!;
        string price = crate.GetCurrentPriceAsString(crate.DefaultCurrencyType);
        string forTicket = ScriptLocalization.Format("RESTOCK_WITH_TICKET", price);
        string forGems = ScriptLocalization.Format("RESTOCK_WITH_GEMS", reset.CurrentPriceStr, price);
        if (crates.HasFreeReset()) GemQuestion.Ask(forTicket, Restock, ScriptLocalization.Get("USE"), Leave, QZ_UI_Screen_Strings.CANCEL);
        else GemQuestion.Before(reset, GameElementCurrencyType.Gem, Restock, Leave, forGems);

        void Leave() => done(false);

        void Restock()
        {
            UIManager.Instance.PushLoadingScreen(isScene: false);
            crates.PurchaseCrateResetTimer(GameElementCurrencyType.Gem, response => End(response).Forget(), location);
        }

        async Task End(PurchaseResponse response)
        {
            GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
            await game.GameOfferManager!.RefreshOffers();
            UIManager.Instance.PopLoadingScreen();
            // only the answer may have been lost, now or the last time
            bool isBack = response.IsSuccess || game.GameOfferManager.GetOfferPack(crate.Id).CanClaim;
            if (!isBack) PurchaseUIController.Explain(response, GameElementCurrencyType.Gem);
            done(isBack);
        }
    }

    public static void OfferPurchase(OfferPack pack, UIInteractionData via, ShowGoods? show, Action<bool> done, string uiType = "Offers") =>
        GemQuestion.Before(pack, pack.DefaultCurrencyType, () => BuyOffer(pack, via, show, done, uiType), () => done(false));

    static void BuyOffer(OfferPack pack, UIInteractionData via, ShowGoods? show, Action<bool> done, string uiType)
    {
        var purse = StoreHUDUI.Instance;
        purse?.Hold();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        LogInteractionEvent(BuyingOf(pack), via.eventLocation, pack.Name, uiType);
        if (IsPass(pack)) Passes.PurchaseBattlePass(Passes.Current?.Id ?? "", pack, End, pack.DefaultCurrencyType, via);
        else GameManager.GetInstance().GameOfferManager!.PurchaseOffer(pack, pack.DefaultCurrencyType, End, via);

        void End(PurchaseResponse response)
        {
            UIManager.Instance.PopLoadingScreen();
            purse?.Release();
            if (response.IsSuccess) OnBought(pack, RewardsOf(response.ItemResponse!), show);
            else if (pack.PackCustomData is not { IsAdOffer: true }) PurchaseUIController.Explain(response, pack.DefaultCurrencyType);
            else if (response.FailureReason != VLPurchaseFailureReason.UserCancelled) QZPopUpManager.Instance?.ShowNotice(QZ_UI_Screen_Strings.AD_FAILED_MSG);
            done(response.IsSuccess);
        }
    }

    static void OnBought(OfferPack pack, List<Reward> rewards, ShowGoods? show)
    {
        RemoveOfferRelatedMsg(pack.Id).Forget();
        if (IsPass(pack)) AfterBattlePassPurchase();
        else if (show?.Invoke(rewards) != true) OpenCards(rewards, SoldCrate(pack)?.Image ?? "", pack.Name);
        OfferPopupManager.Instance.RemoveOfferFromQueue(pack.Id);
        OfferPopupManager.Instance.OfferPurchase = true;
        GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
    }

    /// <summary>Nobody offers it any more. What it brings waits on its road, where it is celebrated too.</summary>
    public static void AfterBattlePassPurchase()
    {
        OfferPopupManager.Instance.RemoveOfferFromQueue(OfferPopupManager.bpId);
        GameActionManager.PumblePassUIAction.UpdateBattlePassBtnOnPurchase?.Invoke();
        QZPopUpManager.Instance?.ShowPassFx(!UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId), false);
    }

    static bool IsPass(OfferPack pack) => pack.PackCustomData is { ItemType: BattlePassPurchaseHandler.kPass };

    static CrateData? SoldCrate(OfferPack pack) => pack.Rewards is [var only] ? GameManager.GetInstance().CrateManager?.GetCrate(only.ItemId) : null;

    /// <summary>Who had everything already sees what he got in its place.</summary>
    static List<Reward> RewardsOf(ClaimResponse response) => response.Rewards is { Count: > 0 } rewards ? rewards : [.. response.DuplicateItems.Values];

    static void OpenCards(List<Reward> rewards, string crate, string name)
    {
        GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
        CardOpeningScript.Open(rewards, crate, name);
    }

    /// <summary>The letter that told of an offer goes when the offer was taken.</summary>
    static async Task RemoveOfferRelatedMsg(string id)
    {
        var inbox = VLSDKManager.Instance.PlayerInboxManager;
        var letter = (await inbox.FetchMessages()).Response?.FirstOrDefault(message => IsAbout(message, id));
        if (letter != null) await inbox.PerformMessageAction(letter, MessageActionType.Delete);
        GameActionManager.UIActions.RefreshInboxMsg?.Invoke();
    }

    static bool IsAbout(PlayerMessage message, string offerId) =>
        message.Type == kOfferMessage && VLDeeplinkData.FromJSONString(message.DeepLink)?.Item == offerId;

    public static UIInteractionAction BuyingOf(IPurchaseItem item) => item.IsInAppPurchase ? UIInteractionAction.IAP_Buy : UIInteractionAction.IGP_Buy;

    public static void LogInteractionEvent(UIInteractionAction action, string location, string name, string type) =>
        GameAnalyticsEventTracker.Instance.LogUIInteractionEvent(action.ToString(), location, name, type);
}
