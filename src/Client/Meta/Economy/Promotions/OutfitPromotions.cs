using Tarsel.Analytics;

namespace Client;

/// <summary>Promotes outfits that the player can rent or buy.</summary>
static class OutfitPromotions
{
    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <summary>The promotion of outfits that is due after certain matches; otherwise null. Players who wear only free items get it more often.</summary>
    public static PopUp.Data? AfterMatch() =>
        IsDue(AnalyticsParameterTracking.TotalMatchesEnded) ? GetAvatarPromotionDetails(Game.GetPaidSkinsToBuy(), Buttons("NEW_OUTFIT", itemId: "")) : null;

    /// <summary>Data of a popup that offers the items; null if there are none.</summary>
    public static PopUp.Data? GetAvatarPromotionDetails(List<StoreItem>? items, GamePopupArgs popupArgs)
    {
        if (items is not { Count: > 0 }) return null;
        var colour = AvatarDye.Find(Game.GetMyProfile().Avatar?.Color ?? 0);
        return AvatarRentPopup.Promotion(new OutfitOffer(items, colour, popupArgs));
    }

    /// <param name="itemId">The item that is preselected in the store; empty for none.</param>
    public static GamePopupArgs Buttons(string header, string itemId) => new()
    {
        posBtnText = QZ_UI_Screen_Strings.GO_TO_STORE,
        onPosBtnClicked = () => QZUIManager.Instance.GoToStore(StoreItemType.Skin, itemId, dailyLoginCustimzationDeeplink: false),
        allowCloseOnTap = true,
        headerMsg = ScriptLocalization.Get(header),
    };

    /// <summary>
    /// Whether a promotion is due after this number of matches: after the first match if the player still has the default look, at multiples of the first
    /// period if the player wears no paid items, and always at other multiples of the second period.
    /// </summary>
    static bool IsDue(int matches)
    {
        if (matches == 1) return Game.HasDefaultAvatar();
        if (IsMultiple(matches, Settings.FirstAvatarPromoShowCheck)) return Game.HasDefaultOrFreeSkin() && Game.HasDefaultOrFreeHat();
        return IsMultiple(matches, Settings.SecondAvatarPromoShowCheck);
    }

    /// <summary>Whether a number of matches is a multiple of the period. If the period is 0, returns true only for 0 matches.</summary>
    static bool IsMultiple(int matches, int period) => period == 0 ? matches == 0 : matches % period == 0;
}
