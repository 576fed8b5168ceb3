using Protocol.Rooms;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using VelMora;

namespace Client;

/// <summary>Chooses the promotions that open by themselves: announcements, outfits to rent or buy, a new map, and the request for a review.</summary>
public sealed class GamePromotionsManager : IPromotionManager
{
    const string kPrison = "prison";

    readonly Dictionary<string, int> promoDisplayCounter = [];
    readonly PromotionHandler splashHandler = new AnnouncementPromotionHandler();
    readonly PromotionHandler gameStartHandler = new AnnouncementPromotionHandler().SetNext(new RentalPromotionHandler());
    readonly PromotionHandler mRentalHandler = new RentalPromotionHandler();

    static readonly PlayerOwned<GamePromotionsManager> sInstance = new(() => new());

    public static GamePromotionsManager Instance => sInstance.Value;

    /// <summary>Arguments of the popup that announces the prison map. Its button only closes the popup, so the button's own action is empty.</summary>
    static GamePopupArgs MapUnlocked => new()
    {
        posBtnText = QZ_UI_Screen_Strings.OK_NORMALCASE,
        onPosBtnClicked = () => { },
        onDismiss = OnUnlockPopupDismiss,
        allowCloseOnTap = true,
        headerMsg = ScriptLocalization.Get("NEW_MAP"),
    };

    static GameManager Game => GameManager.GetInstance();

    GamePromotionsManager()
    {
        splashHandler.Init(this);
        gameStartHandler.Init(this);
        mRentalHandler.Init(this);
    }

    public int GetDisplayCountForPromo(string id) => promoDisplayCounter.GetValueOrDefault(id);
    public void UpdateDisplayCounterForPromo(string id) => promoDisplayCounter[id] = GetDisplayCountForPromo(id) + 1;
    public void ResetDisplayCounterForPromo(string id) => promoDisplayCounter[id] = 0;

    /// <summary>
    /// Returns an action that opens the server's announcement. If there is none, the action offers outfits to rent, except at <c>Splash</c>.
    /// Null if there is nothing to show.
    /// </summary>
    public static async Task<Action?> WhenDue(GameViewState moment)
    {
        if (OfferPopupManager.IsSilent) return null;
        var found = new TaskCompletionSource<PopUp.Data?>();
        Instance.GetPromotionToDisplay(moment, found.SetResult);
        return GetOpenAction(await found.Task);
    }

    /// <summary>Returns an action that announces the newly unlocked prison map, or null. Players with too few matches get no announcement.</summary>
    public static Action? MapUnlockedWhenDue()
    {
        PopUp.Data? promotion = null;
        bool isBeginner = ProfileStats.Mine.GetTotalMatchesPlayed() < GameSettingsManager.ConfigDetails.GetNumGamesPlayedToUnlockMap(kPrison);
        // The callback is called before the method returns.
        if (!OfferPopupManager.IsSilent && !isBeginner) Instance.GetPromotionDisplayForGameStart(isRoomPublic: true, found => promotion = found);
        return GetOpenAction(promotion);
    }

    /// <summary>Returns an action that offers outfits to rent, or null if that isn't due. An offer that is found counts as shown.</summary>
    public static Action? RentalWhenDue()
    {
        PopUp.Data? promotion = null;
        // The callback is called before the method returns.
        Instance.GetRentalPromotionDisplay(found => promotion = found);
        return GetOpenAction(promotion);
    }

    /// <summary>Finds an announcement or, except at <c>Splash</c>, outfits to rent. The callback receives the data of a screen, or null.</summary>
    public void GetPromotionToDisplay(GameViewState moment, Action<PopUp.Data?> callback)
    {
        if (TutorialManager.Instance?.IsTutorialInProgress() == true)
        {
            callback(null);
            return;
        }
        var handler = moment == GameViewState.Splash ? splashHandler : gameStartHandler;
        handler.HandleRequest(callback);
    }

    public void GetRentalPromotionDisplay(Action<PopUp.Data?> callback) => mRentalHandler.HandleRequest(callback);

    /// <summary>
    /// Finds a promotion to show after a match in a public room, and counts the match towards the next request for a review. The callback receives the data
    /// of a screen with its id under "id", or null.
    /// </summary>
    public void GetPromotionToDisplay(bool didWin, GameViewState subState, bool isRoomPublic, Action<PopUp.Data?> callback)
    {
        if (subState != GameViewState.GameStats || !isRoomPublic || Game.IsPWTutorial)
        {
            callback(null);
            return;
        }
        Game.ProfileManager.iInAppReviewCount--;
        bool asksForReview = didWin && CanShowRateUs();
        callback(asksForReview ? QZ_RateusPopup.Promotion() : OutfitPromotions.AfterMatch());
    }

    /// <summary>Finds the popup that announces the prison map, if the map is unlocked and new to the player.</summary>
    public void GetPromotionDisplayForGameStart(bool isRoomPublic, Action<PopUp.Data?> callback) => CheckForMapUnlockDisplay(isRoomPublic, status =>
    {
        if (status == LockStatus.RecentUnlocked) callback(ItemUnlockPopupView.Promotion(MapUnlocked));
        else callback(null);
    });

    public void CheckForMapUnlockDisplay(bool isPublic, Action<LockStatus> callback) => callback(GetPrisonStatus(isPublic));

    static LockStatus GetPrisonStatus(bool isPublic)
    {
        if (Game.configData?.featureData.GetFeatureDataForMap(GameMap.PRISON, isPublic) is not { } map) return LockStatus.Locked;
        if (QZGameAnalyticsDataHandler.DidSeeMapUnlockPopup(kPrison)) return LockStatus.AlreadyUnlocked;
        return Game.IsItemUnlocked(map.id) ? LockStatus.RecentUnlocked : LockStatus.Locked;
    }

    public static void OnUnlockPopupDismiss() => QZGameAnalyticsDataHandler.SetDidSeeMapUnlockPopup(kPrison);

    public bool CanShowRateUs() => Game.ProfileManager is { iInAppReviewCount: < 1, isRateUsDone: false };

    /// <summary>Closes the request for a review or the offer of outfits, if it is the top screen.</summary>
    public static void HideAllPromotion()
    {
        UIManager.Instance.CloseTopScreenWithId(ScreenId.RateUsPopUpId);
        UIManager.Instance.CloseTopScreenWithId(ScreenId.AvatarRentPopUpId);
    }

    static Action? GetOpenAction(PopUp.Data? promotion) =>
        promotion?.Get<PopUp.Id>("id") is { } screen ? () => UIManager.Instance.QueuePush(screen, promotion) : null;
}
