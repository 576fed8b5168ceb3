using Tarsel.Analytics;
using Tarsel.Core;
using VelMora;

namespace Client;

/// <summary>Shows a player outfits that he could rent or buy.</summary>
static class OutfitPromotions
{
    const int kAgainAfter = 3;

    static readonly PopUp.Id sScreen = ScreenId.AvatarRentPopUpId, sToBuy = ScreenId.AvatarChangePopUpId;

    static GameManager Game => GameManager.GetInstance();
    static GameSettingsConfig Settings => GameSettingsManager.ConfigDetails;

    /// <summary>At home, after a match: something to rent. Counts as shown; null if there is nothing, or it was shown lately.</summary>
    public static PopUp.Data? Rental(IPromotionManager shown)
    {
        int times = shown.GetDisplayCountForPromo(sScreen.name);
        if (Game.IsPWTutorial || AnalyticsParameterTracking.TotalMatchesInSess < 1
            || TutorialManager.Instance?.AreCoreTutorialsCompleted == false
            || (times >= 1 && times % kAgainAfter != 0)) return null;
        if (Game.GetSkinsToRent() is not [var first, ..] skins) return null;
        shown.UpdateDisplayCounterForPromo(sScreen.name);
        return Data(sScreen, skins, Buttons("WANT TO TRY NEW SKINS ? TRY RENTING!", first.Id),
            new VLDeeplinkData { Category = first.ItemType, Item = first.Id });
    }

    /// <summary>After some matches, to somebody who still looks like everybody.</summary>
    public static PopUp.Data? AfterMatch() =>
        IsWanted(AnalyticsParameterTracking.TotalMatchesEnded) && Game.GetPaidSkinsToBuy() is { Count: > 0 } skins
            ? Data(sToBuy, skins, Buttons("NEW_OUTFIT", ""), null) : null;

    static bool IsWanted(int matches) => matches == 1 ? Game.HasDefaultAvatar()
        : IsEvery(matches, Settings.FirstAvatarPromoShowCheck) ? Game.HasDefaultOrFreeSkin() && Game.HasDefaultOrFreeHat()
        : IsEvery(matches, Settings.SecondAvatarPromoShowCheck);

    static bool IsEvery(int matches, int period) => period == 0 ? matches == 0 : matches % period == 0;

    static PopUp.Data Data(PopUp.Id screen, List<StoreItem> skins, GamePopupArgs buttons, VLDeeplinkData? link) => new()
    {
        ["id"] = screen,
        ["args"] = buttons,
        ["clr"] = AvatarDye.Find(Game.GetMyProfile().Avatar?.Color ?? 0),
        ["skns"] = skins,
        ["dplk"] = link,
    };

    static GamePopupArgs Buttons(string header, string itemId) => new()
    {
        posBtnText = QZ_UI_Screen_Strings.GO_TO_STORE,
        onPosBtnClicked = () => QZUIManager.Instance.GoToStore(StoreItemType.Skin, itemId, false),
        allowCloseOnTap = true,
        headerMsg = ScriptLocalization.Get(header),
    };
}
