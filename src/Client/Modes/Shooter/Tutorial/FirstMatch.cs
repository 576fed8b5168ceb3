using Quorrels.UI.Screens;

namespace Client;

/// <summary>Takes the player from the tutorial to the first real match, or from an offline arena to the home screen or a hero's page.</summary>
/// <param name="currentEventId">Id of the event that is played if none is marked as the default for beginners.</param>
sealed class FirstMatch(PopUp popup, string currentEventId)
{
    bool mShouldFetchCachedData;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Enters a match of the event for beginners. Without a connection, tells the player so and leads home.</summary>
    public void GoToLobby()
    {
        if (UIManager.Instance.IsLoading) return;
        if (Device.Network == Network.None)
        {
            GiveUp(ErrorMessages.NO_INTERNET);
            return;
        }
        Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        UIManager.Instance.PushLoadingScreen(isScene: false, Protocol.Rooms.GameMap.NONE, LoadingType.AssetLoading);
        Play().Forget();
    }

    public void GoToHomeScreen() => GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.HomeScreenId));

    /// <summary>Leads to the page of the hero that the player has tried.</summary>
    public void GoToStarInfoScreen(IPlayerHero heroConfig) => GoHome(StarInfoScreenScript.AtHome(heroConfig));

    void GoHome(ScreenNavigationArgs args)
    {
        UIManager.Instance.PopLoadingScreen();
        Close();
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        // The home screen then shows no news and offers this time.
        HomeGreetings.OnMatchLeftEarly();
        QZUIManager.Instance.GoHome(args with { shouldLeaveGameLobby = true });
    }

    /// <summary>Called when the player has entered a room, and loads its lobby.</summary>
    public void OnRoomEntered()
    {
        Game.IsPWTutorial = false;
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        Close();
    }

    async Task Play()
    {
        var events = GameEventManager.GetInstance() is { } manager ? await manager.FetchGameEventsAndDetails(mShouldFetchCachedData) : null;
        mShouldFetchCachedData = true;
        if (!popup.IsAlive())
        {
            // The tutorial has ended while the events were loading. The loading screen must close, or it would cover all other screens.
            UIManager.Instance.PopLoadingScreen();
            return;
        }
        if (Device.Network == Network.None)
        {
            GiveUp(ErrorMessages.NO_INTERNET);
            return;
        }
        Game.RaiseEvent += OnGameEvent;
        var defaultEvent = events?.Find(entry => entry is { IsEventActive: true, eventCustomData.DefaultMode: true });
        currentEventId = defaultEvent?.eventEntry?.Id ?? currentEventId;
        Game.QuickPlay(events?.Find(entry => entry.eventEntry?.Id == currentEventId));
    }

    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is DisconnectedEvent lost && popup.IsAlive()) GiveUp(RoomCode.EndWaitAndExplain(lost));
    }

    void GiveUp(string why)
    {
        Game.RaiseEvent -= OnGameEvent;
        UIManager.Instance.PopLoadingScreen();
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(why, onClickOfPosBtn: GoToHomeScreen, posBtnText: QZ_UI_Screen_Strings.OK);
    }

    void Close()
    {
        Game.RaiseEvent -= OnGameEvent;
        if (UIManager.Instance.IsOpen(popup.id)) UIManager.Instance.CloseScreenById(popup.id.name);
    }
}
