using Tarsel.Analytics;
using VelMora;

namespace Client;

/// <summary>
/// Offers outfits for rent, at most once a day, to players who have won a match in this session. An offer counts as shown as soon as it is found.
/// </summary>
public sealed class RentalPromotionHandler : PromotionHandler
{
    static readonly PopUp.Id sScreen = ScreenId.AvatarRentPopUpId;

    static GameManager Game => GameManager.GetInstance();

    public override void HandleRequest(Action<PopUp.Data?> callback)
    {
        var skins = IsDue() ? Game.GetSkinsToRent() : null;
        if (skins is not { Count: > 0 })
        {
            // Asks the next handler.
            base.HandleRequest(callback);
            return;
        }
        var buttons = OutfitPromotions.Buttons("WANT TO TRY NEW SKINS ? TRY RENTING!", skins[0].Id);
        callback(OutfitPromotions.GetAvatarPromotionDetails(skins, buttons));
        promotionManager.UpdateDisplayCounterForPromo(sScreen.name);
        OnceADay.MarkShown(sScreen.name);
    }

    bool IsDue()
    {
        if (Game.IsPWTutorial || TutorialManager.Instance?.AreCoreTutorialsCompleted == false) return false;
        // Despite its name, TotalMatchesInSess counts only won matches.
        if (AnalyticsParameterTracking.TotalMatchesInSess < 1 || !OnceADay.IsDue(sScreen.name)) return false;
        bool wasShownSinceStart = promotionManager.GetDisplayCountForPromo(sScreen.name) > 0;
        return !wasShownSinceStart;
    }
}
