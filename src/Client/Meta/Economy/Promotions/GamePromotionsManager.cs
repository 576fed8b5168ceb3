using Protocol.Rooms;
using Quorrels.UI.Screens;
using Tarsel.Analytics;
using VelMora;

namespace Client;

/// <summary>Chooses what the player is shown unasked: the server's news, an outfit to try, the request for a review after a win.</summary>
public sealed class GamePromotionsManager : IPromotionManager
{
    const string kPrison = "prison";

    readonly Dictionary<string, int> promoDisplayCounter = [];
    readonly PromotionHandler splashHandler = new AnnouncementPromotionHandler();
    readonly PromotionHandler gameStartHandler = new AnnouncementPromotionHandler().SetNext(new RentalPromotionHandler());
    readonly PromotionHandler mRentals = new RentalPromotionHandler();

    static readonly PlayerOwned<GamePromotionsManager> sInstance = new(() => new());

    public static GamePromotionsManager Instance => sInstance.Value;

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
        mRentals.Init(this);
    }

    public int GetDisplayCountForPromo(string id) => promoDisplayCounter.GetValueOrDefault(id);
    public void UpdateDisplayCounterForPromo(string id) => promoDisplayCounter[id] = GetDisplayCountForPromo(id) + 1;
    public void ResetDisplayCounterForPromo(string id) => promoDisplayCounter[id] = 0;

    /// <summary>How to open what the server has to say, and at home what there is to rent if it says nothing; null if there is nothing.</summary>
    public static async Task<Action?> WhenDue(GameViewState moment)
    {
        if (OfferPopupManager.IsSilent) return null;
        var answer = new TaskCompletionSource<PopUp.Data?>();
        Instance.GetPromotionToDisplay(moment, answer.SetResult);
        return Opening(await answer.Task);
    }

    /// <summary>How to tell the player that the prison has been opened to him; null if he has read it, or has hardly begun.</summary>
    public static Action? MapUnlockedWhenDue()
    {
        PopUp.Data? promotion = null;
        bool isBeginner = ProfileStats.Mine.GetTotalMatchesPlayed() < GameSettingsManager.ConfigDetails.GetNumGamesPlayedToUnlockMap(kPrison);
        if (!OfferPopupManager.IsSilent && !isBeginner) Instance.GetPromotionDisplayForGameStart(isRoomPublic: true, found => promotion = found);
        return Opening(promotion);
    }

    /// <summary>How to open what can be rented, if it is time for that.</summary>
    public static Action? RentalWhenDue()
    {
        PopUp.Data? promotion = null;
        Instance.GetRentalPromotionDisplay(found => promotion = found);
        return Opening(promotion);
    }

    /// <summary>On the way home the news alone, at home also something to rent; the callback gets the data of a screen, or null.</summary>
    public void GetPromotionToDisplay(GameViewState moment, Action<PopUp.Data?> callback)
    {
        if (TutorialManager.Instance?.IsTutorialInProgress() == true) callback(null);
        else (moment == GameViewState.Splash ? splashHandler : gameStartHandler).HandleRequest(callback);
    }

    public void GetRentalPromotionDisplay(Action<PopUp.Data?> callback) => mRentals.HandleRequest(callback);

    /// <summary>After a match: the callback gets the data of a screen with that screen under "id", or null.</summary>
    public void GetPromotionToDisplay(bool didWin, GameViewState subState, bool isRoomPublic, Action<PopUp.Data?> callback)
    {
        if (subState != GameViewState.GameStats || !isRoomPublic || Game.IsPWTutorial)
        {
            callback(null);
            return;
        }
        Game.ProfileManager.iInAppReviewCount--;
        callback(didWin && CanShowRateUs() ? QZ_RateusPopup.Promotion() : OutfitPromotions.AfterMatch());
    }

    /// <summary>The prison has been opened to the player, and he has not read it yet.</summary>
    public void GetPromotionDisplayForGameStart(bool isRoomPublic, Action<PopUp.Data?> callback) => CheckForMapUnlockDisplay(isRoomPublic, status =>
        callback(status != LockStatus.RecentUnlocked ? null : ItemUnlockPopupView.Promotion(MapUnlocked)));

    public void CheckForMapUnlockDisplay(bool isPublic, Action<LockStatus> callback) => callback(
        Game.configData?.featureData.GetFeatureDataForMap(GameMap.PRISON, isPublic) is not { } map ? LockStatus.Locked
        : QZGameAnalyticsDataHandler.DidSeeMapUnlockPopup(kPrison) ? LockStatus.AlreadyUnlocked
        : Game.IsItemUnlocked(map.id) ? LockStatus.RecentUnlocked
        : LockStatus.Locked);

    public static void OnUnlockPopupDismiss() => QZGameAnalyticsDataHandler.SetDidSeeMapUnlockPopup(kPrison);

    public bool CanShowRateUs() => Game.ProfileManager is { iInAppReviewCount: < 1, isRateUsDone: false };

    /// <summary>What was put before the player unasked goes when something more important comes.</summary>
    public static void HideAllPromotion()
    {
        UIManager.Instance.CloseTopScreenWithId(ScreenId.RateUsPopUpId);
        UIManager.Instance.CloseTopScreenWithId(ScreenId.AvatarRentPopUpId);
    }

    static Action? Opening(PopUp.Data? promotion) =>
        promotion?.Get<PopUp.Id>("id") is { } screen ? () => UIManager.Instance.QueuePush(screen, promotion) : null;
}
