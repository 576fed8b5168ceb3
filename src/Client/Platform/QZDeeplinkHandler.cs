using Protocol.Rooms;
using Tarsel.Core;

namespace Client;

/// <summary>Leads where a link points: into a friend's room, to the shop, or to what the day brings.</summary>
public sealed class QZDeeplinkHandler : IDeeplinkHandler
{
    const string JoinRoomView = "join", kShopView = "offer", kHostView = "create";
    const string kCratesView = "crate", kDailyView = "daily", kGiftView = "dailygift", kWheelView = "dailyspinner";

    GameEnteredEventListener? mEntering;

    static GameManager Game => GameManager.GetInstance();

    public bool IsLoadingDeeplink() => mEntering != null;

    public void ProcessDeeplink(VLDeeplinkData record)
    {
        if (record.View == JoinRoomView) Join(record);
        else if (record.View is kShopView or kCratesView or kDailyView) OpenShop(record.View);
        else if (record.View is GameElementCurrencyType.Gem or GameElementCurrencyType.Gold) QZPopUpManager.Instance?.ShowStorePopup(record.View);
        else if (record.View == kGiftView) QZPopUpManager.Instance?.ShowCalenderPopup();
        else if (record.View == kWheelView) QZPopUpManager.Instance?.ShowSpinPopup();
        else if (record.View == kHostView && Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName) Host(record);
    }

    static void OpenShop(string view) => UIManager.Instance.QueuePush(ScreenId.StarShopScreen, new()
    {
        ["tabName"] = GameSettingsManager.ConfigDetails.GetShopTab(view switch
        {
            kCratesView => ShopStreet.kCrate,
            kDailyView => ShopStreet.kDaily,
            _ => ShopStreet.kOffer,
        }),
    });

    static void Host(VLDeeplinkData record)
    {
        var data = new PopUp.Data { ["data"] = new ScreenInputData { DeepLinkData = record } };
        UIManager.Instance.QueuePush(ScreenId.GameOptionScreenId, data, shouldHideCurrentScreen: true);
    }

    void Join(VLDeeplinkData record)
    {
        if (mEntering != null || record.Room is not { Length: > 0 } room || !Game.CanJoinRoom(room) || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        if (Game.SFS.IsConnectedToGameRoom() && Game.GameData.GetRoomCode() == room) return;
        if (Scenes.Active == QZ_UI_Screen_Strings.kMainMenuSceneName)
        {
            Ask(room, record);
            return;
        }
        Scenes.Loaded += AtHome;
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true) { shouldLeaveGameLobby = true });

        void AtHome(string scene)
        {
            Scenes.Loaded -= AtHome;
            Ask(room, record);
        }
    }

    void Ask(string room, VLDeeplinkData record)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        mEntering = new GameEnteredEventListener(Game, _ => OnEntered());
        Game.RaiseEvent += OnEvent;
        bool isInvited = record.DeeplinkType is DeeplinkConstants.JoinLinkType or DeeplinkConstants.MatchRequestType;
        JoinType way = isInvited ? JoinType.GAME_INVITE : record.AdditionalData is { } more ? new DeeplinkGameData(more).joinType : JoinType.CODE;
        Game.JoinRoom(room, way, record.SenderId ?? "");
    }

    void OnEntered()
    {
        End();
        QZUIManager.Instance.LoadGameLobby(false, false);
    }

    void OnEvent(string sender, CoreEvent? told)
    {
        if (told is not DisconnectedEvent) return;
        End();
        UIManager.Instance.PopLoadingScreen();
    }

    void End()
    {
        Game.RaiseEvent -= OnEvent;
        mEntering?.Dispose();
        mEntering = null;
    }
}
