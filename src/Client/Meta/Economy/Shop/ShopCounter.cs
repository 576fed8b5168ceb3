using Api;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Sells crates and offers. Shows a loading screen, then the bought items or why the purchase failed.</summary>
static class ShopCounter
{
    const int kOfferMessageType = 3;

    static IBattlePassManager Passes => GameManager.GetInstance().BattlePassManager;

    /// <summary>Shows bought items in a special way. If the function returns false, the items are revealed card by card instead.</summary>
    public delegate bool ShowGoods(IReadOnlyList<Reward> rewards);

    /// <param name="uiType">Where in the UI the player bought the crate, for analytics.</param>
    public static void CratePurches(CrateData crate, string location, Action<bool> done, string uiType = "Crates") =>
        GemQuestion.Before(crate, crate.DefaultCurrencyType, () => BuyCrate(crate, location, done, uiType), () => done(false));

    static void BuyCrate(CrateData crate, string location, Action<bool> done, string uiType)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        LogInteractionEvent(PurchaseActionFor(crate), location, crate.Name, uiType);
        GameManager.GetInstance().CrateManager!.PurchaseCrate(crate, crate.DefaultCurrencyType, response =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (response.IsSuccess) OpenCards(RewardsOf(response.ItemResponse!), crate.Image, crate.Name);
            else PurchaseUIController.Explain(response, crate.DefaultCurrencyType);
            done(response.IsSuccess);
        });
    }

    /// <summary>Offers to restock the daily crate for a ticket or gems. The question says that the player then has to pay for the crate itself, too.</summary>
    public static void RestockPurchase(OfferPack crate, string location, Action<bool> done)
    {
        var game = GameManager.GetInstance();
        var crates = game.CrateManager!;
        var reset = crates.GetCrateResetTimerPurchaseElement()!;
        string price = crate.GetCurrentPriceAsString(crate.DefaultCurrencyType);
        string forTicket = ScriptLocalization.Format("RESTOCK_WITH_TICKET", price);
        string forGems = ScriptLocalization.Format("RESTOCK_WITH_GEMS", reset.CurrentPriceStr, price);
        bool hasTicket = crates.HasFreeReset();
        if (hasTicket) GemQuestion.Ask(forTicket, BuyReset, ScriptLocalization.Get("USE"), Cancel, QZ_UI_Screen_Strings.CANCEL);
        else GemQuestion.Before(reset, GameElementCurrencyType.Gem, BuyReset, Cancel, forGems);

        void Cancel() => done(false);

        void BuyReset()
        {
            UIManager.Instance.PushLoadingScreen(isScene: false);
            // Takes a ticket instead of gems if the player has one.
            crates.PurchaseCrateResetTimer(GameElementCurrencyType.Gem, response => OnPurchased(response).Forget(), location);
        }

        async Task OnPurchased(PurchaseResponse response)
        {
            // This makes the open screens fetch the offers. The line below waits for the same request.
            GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
            await game.GameOfferManager!.RefreshOffers();
            UIManager.Instance.PopLoadingScreen();
            // A failure can mean that only the response was lost. Then the crate can be claimed again.
            bool isRestocked = response.IsSuccess || game.GameOfferManager.GetOfferPack(crate.Id).CanClaim;
            if (!isRestocked) PurchaseUIController.Explain(response, GameElementCurrencyType.Gem);
            done(isRestocked);
        }
    }

    public static void OfferPurchase(OfferPack pack, UIInteractionData via, ShowGoods? show, Action<bool> done, string uiType = "Offers") =>
        GemQuestion.Before(pack, pack.DefaultCurrencyType, () => BuyOffer(pack, via, show, done, uiType), () => done(false));

    static void BuyOffer(OfferPack pack, UIInteractionData via, ShowGoods? show, Action<bool> done, string uiType)
    {
        var currencyDisplay = StoreHUDUI.Instance;
        currencyDisplay?.Hold();
        UIManager.Instance.PushLoadingScreen(isScene: false);
        LogInteractionEvent(PurchaseActionFor(pack), via.eventLocation, pack.Name, uiType);
        if (IsPass(pack)) Passes.PurchaseBattlePass(Passes.Current?.Id ?? "", pack, OnPurchased, pack.DefaultCurrencyType, via);
        else GameManager.GetInstance().GameOfferManager!.PurchaseOffer(pack, pack.DefaultCurrencyType, OnPurchased, via);

        void OnPurchased(PurchaseResponse response)
        {
            UIManager.Instance.PopLoadingScreen();
            currencyDisplay?.Release();
            bool isAdOffer = pack.PackCustomData is { IsAdOffer: true };
            if (response.IsSuccess) OnBought(pack, RewardsOf(response.ItemResponse!), show);
            else if (!isAdOffer) PurchaseUIController.Explain(response, pack.DefaultCurrencyType);
            else if (response.FailureReason != VLPurchaseFailureReason.UserCancelled) QZPopUpManager.Instance?.ShowNotice(QZ_UI_Screen_Strings.AD_FAILED_MSG);
            done(response.IsSuccess);
        }
    }

    static void OnBought(OfferPack pack, List<Reward> rewards, ShowGoods? show)
    {
        RemoveOfferRelatedMsg(pack.Id).Forget();
        if (IsPass(pack)) AfterBattlePassPurchase();
        else
        {
            bool isShown = show?.Invoke(rewards) == true;
            if (!isShown) OpenCards(rewards, SoldCrate(pack)?.Image ?? "", pack.Name);
        }
        OfferPopupManager.Instance.RemoveOfferFromQueue(pack.Id);
        // The home screen's next offer then doesn't wait for further matches.
        OfferPopupManager.Instance.OfferPurchase = true;
        GameActionManager.OfferScreenAction.RefreshOfferPack?.Invoke();
    }

    /// <summary>Stops offering the golden pass and celebrates its purchase.</summary>
    public static void AfterBattlePassPurchase()
    {
        OfferPopupManager.Instance.RemoveOfferFromQueue(OfferPopupManager.bpId);
        GameActionManager.PumblePassUIAction.UpdateBattlePassBtnOnPurchase?.Invoke();
        // The screen of the pass plays its own effect.
        bool isPassScreenOpen = UIManager.Instance.IsOpen(ScreenId.PumblePassScreenId);
        if (!isPassScreenOpen) QZPopUpManager.Instance?.ShowPassFx(responce: true, purchesFail: false);
    }

    static bool IsPass(OfferPack pack) => pack.PackCustomData is { ItemType: BattlePassPurchaseHandler.kPass };

    static CrateData? SoldCrate(OfferPack pack) => pack.Rewards is [var only] ? GameManager.GetInstance().CrateManager?.GetCrate(only.ItemId) : null;

    /// <summary>The received rewards. If the response has none, what the player got instead of items that they already owned.</summary>
    static List<Reward> RewardsOf(ClaimResponse response) => response.Rewards is { Count: > 0 } rewards ? rewards : [.. response.DuplicateItems.Values];

    static void OpenCards(List<Reward> rewards, string crate, string name)
    {
        GameManager.GetInstance().HeroManager?.CurrentHeroInventory?.Refresh();
        CardOpeningScript.Open(rewards, crate, name);
    }

    /// <summary>Deletes the inbox message that announced a bought offer.</summary>
    static async Task RemoveOfferRelatedMsg(string id)
    {
        var inbox = VLSDKManager.Instance.PlayerInboxManager;
        var fetched = await inbox.FetchMessages();
        var announcement = fetched.Response?.FirstOrDefault(message => IsAboutOffer(message, id));
        if (announcement != null) await inbox.PerformMessageAction(announcement, MessageActionType.Delete);
        GameActionManager.UIActions.RefreshInboxMsg?.Invoke();
    }

    static bool IsAboutOffer(PlayerMessage message, string offerId) =>
        message.Type == kOfferMessageType && VLDeeplinkData.FromJSONString(message.DeepLink)?.Item == offerId;

    public static UIInteractionAction PurchaseActionFor(IPurchaseItem item) => item.IsInAppPurchase ? UIInteractionAction.IAP_Buy : UIInteractionAction.IGP_Buy;

    public static void LogInteractionEvent(UIInteractionAction action, string location, string name, string type) =>
        GameAnalyticsEventTracker.Instance.LogUIInteractionEvent(action.ToString(), location, name, type);
}
