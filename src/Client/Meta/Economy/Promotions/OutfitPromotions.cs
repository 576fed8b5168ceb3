using Tarsel.Analytics;

namespace Client;

/// <summary>Shows a player outfits that he could rent or buy.</summary>
static class OutfitPromotions
{
    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <summary>After some matches, to somebody who still looks like everybody.</summary>
    public static PopUp.Data? AfterMatch() =>
        IsWanted(AnalyticsParameterTracking.TotalMatchesEnded) ? GetAvatarPromotionDetails(Game.GetPaidSkinsToBuy(), Buttons("NEW_OUTFIT", "")) : null;

    /// <summary>Null if there is nothing to wear.</summary>
    public static PopUp.Data? GetAvatarPromotionDetails(List<StoreItem>? items, GamePopupArgs popupArgs) =>
        items is { Count: > 0 } ? AvatarRentPopup.Promotion(new(items, AvatarDye.Find(Game.GetMyProfile().Avatar?.Color ?? 0), popupArgs)) : null;

    /// <param name="itemId">What is chosen already when the player comes to the store.</param>
    public static GamePopupArgs Buttons(string header, string itemId) => new()
    {
        posBtnText = QZ_UI_Screen_Strings.GO_TO_STORE,
        onPosBtnClicked = () => QZUIManager.Instance.GoToStore(StoreItemType.Skin, itemId, false),
        allowCloseOnTap = true,
        headerMsg = ScriptLocalization.Get(header),
    };

    static bool IsWanted(int matches) => matches == 1 ? Game.HasDefaultAvatar()
        : IsEvery(matches, Settings.FirstAvatarPromoShowCheck) ? Game.HasDefaultOrFreeSkin() && Game.HasDefaultOrFreeHat()
        : IsEvery(matches, Settings.SecondAvatarPromoShowCheck);

    static bool IsEvery(int matches, int period) => period == 0 ? matches == 0 : matches % period == 0;
}
