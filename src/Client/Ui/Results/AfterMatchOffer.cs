using QZ.UI;

namespace Client;

/// <summary>Makes the player at most one offer on the results screen: to rate the game, buy an outfit, or double the gold by watching a video ad.</summary>
static class AfterMatchOffer
{
    static GameManager Game => GameManager.GetInstance();

    /// <summary>Opens the offer. If there is none, shows the progress of the season pass instead.</summary>
    public static void Show(bool didWin)
    {
        // Offers would interrupt a script that plays the game.
        if (OfferPopupManager.IsSilent) QZ_GameEventHandler.Instance().ShowMissionHUD?.Invoke();
        else GamePromotionsManager.Instance.GetPromotionToDisplay(didWin, GameViewState.GameStats, Game.IsPublic(), Open);
    }

    static void Open(PopUp.Data? promotion)
    {
        if (promotion is null) ShowDoubleRewardPopUp();
        else if (promotion.Get<PopUp.Id>("id") == ScreenId.RateUsPopUpId) ShowRateUsPopup();
        else ShowAvatarChangePopUp(promotion);
    }

    static void ShowRateUsPopup() => QZ_RateusPopup.Open();

    static void ShowAvatarChangePopUp(PopUp.Data promotion) => QZAvatarPromotionPopup.Open(AvatarRentPopup.OfferIn(promotion));

    static void ShowDoubleRewardPopUp()
    {
        var stats = Game.GetGameEndDisplayStats();
        int gold = stats.GetTotalGold();
        string escrowId = stats.GetEscrow();
        bool canBeDoubled = gold > 0 && escrowId.Length > 0;
        if (canBeDoubled && AdManager.GetInstance().IsAdAvailable(AdFormatType.Video, AdPlacementIds.DoubleGameEnd))
            DoubleRewardPopup.Open(escrowId, gold);
        else QZ_GameEventHandler.Instance().ShowMissionHUD?.Invoke();
    }
}
