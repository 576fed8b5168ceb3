using Quorrels.UI.Screens;

namespace Client;

/// <summary>Leads out of an offline scene: into the first real match, or home.</summary>
/// <param name="currentEventId">Played unless another event is the one for beginners.</param>
sealed class FirstMatch(PopUp popup, string currentEventId)
{
    bool mShouldFetchCachedData;

    static GameManager Game => GameManager.GetInstance();

    /// <summary>The match that everybody begins with; without a line the player is told and taken home.</summary>
    public void GoToLobby()
    {
        if (UIManager.Instance.IsLoading) return;
        if (Device.Network == Network.None)
        {
            GiveUp(ErrorMessages.NO_INTERNET);
            return;
        }
        Game.ProfileManager.IsFirstTimeTutorialShowed = true;
        UIManager.Instance.PushLoadingScreen(false, Protocol.Rooms.GameMap.NONE, LoadingType.AssetLoading);
        Play().Forget();
    }

    public void GoToHomeScreen() => GoHome(new ScreenNavigationArgs(true, ScreenId.HomeScreenId));

    /// <summary>To the page of a hero, from which he was tried.</summary>
    public void GoToStarInfoScreen(IPlayerHero heroConfig) => GoHome(StarInfoScreenScript.AtHome(heroConfig));

    void GoHome(ScreenNavigationArgs way)
    {
        UIManager.Instance.PopLoadingScreen();
        Close();
        Game.PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
        HomeGreetings.OnMatchBrokenOff();
        QZUIManager.Instance.GoHome(way with { shouldLeaveGameLobby = true });
    }

    /// <summary>The room has let me in.</summary>
    public void OnRoomEntered()
    {
        Game.IsPWTutorial = false;
        QZUIManager.Instance.LoadGameLobby(false, false);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
        Close();
    }

    async Task Play()
    {
        var events = GameEventManager.GetInstance() is { } manager ? await manager.FetchGameEventsAndDetails(mShouldFetchCachedData) : null;
        mShouldFetchCachedData = true;
        if (!popup.IsAlive())
        {
            // the lesson ended while its skipping still loaded: what it opened would wait behind this picture for ever
            UIManager.Instance.PopLoadingScreen();
            return;
        }
        if (Device.Network == Network.None)
        {
            GiveUp(ErrorMessages.NO_INTERNET);
            return;
        }
        Game.RaiseEvent += OnGameEvent;
        currentEventId = events?.Find(entry => entry is { IsEventActive: true, eventCustomData.DefaultMode: true })?.eventEntry?.Id ?? currentEventId;
        Game.QuickPlay(events?.Find(entry => entry.eventEntry?.Id == currentEventId));
    }

    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is DisconnectedEvent lost && popup.IsAlive()) GiveUp(RoomCode.Explain(lost));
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
