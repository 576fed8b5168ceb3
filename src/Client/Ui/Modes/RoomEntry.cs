using Protocol.Rooms;
using QZ_UIScreens;
using Tarsel.Analytics;

namespace Client;

/// <summary>The steps that all menus take on the way into a room.</summary>
static class RoomEntry
{
    public static bool IsQuickPlay => QZGameAnalyticsDataHandler.GetCurntMatchType() != QZGameOptions.eHostGame;

    /// <summary>False if the player was told that there is no line, or too slow a one.</summary>
    public static bool IsLineGood() => QZ_UtilityClass.CheckForInternetOrShowAlert() && QZ_UtilityClass.CheckForInternetSpeed();

    /// <summary>The hidden-role modes, for somebody who wants the next free room.</summary>
    public static void OpenQuickPlay() => OpenQuickPlay(beginsHunt: false);

    /// <param name="beginsHunt">He has asked for a Devil Hunt already.</param>
    public static void OpenQuickPlay(bool beginsHunt)
    {
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eQuickPlay);
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Quick_Play);
        GameModeScreen.Open(beginsHunt);
    }

    /// <summary>The server has let the player in: on to the lobby, behind the loading picture.</summary>
    public static void GoToLobby()
    {
        UIManager.Instance.PushLoadingScreen(isScene: true);
        QZUIManager.Instance.LoadGameLobby(false, false);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
    }

    /// <summary>Whoever has still to sign up for an event is led to its page, where he can.</summary>
    public static bool IsSignedUp(GameEventEntryDetail? entry)
    {
        // he may have done so since this was shown
        if (GameEventManager.GetInstance()?.GetEventDetails(entry?.eventEntry?.Id) is not { MustSignUp: true, eventEntry.Id: var id }) return true;
        EventSeasonDetailScreen.Open(id, ScreenId.HomeScreenId);
        return false;
    }

    /// <summary>That of the room in which the player is; none in a plain match.</summary>
    public static GameEventEntryDetail? Event => GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(GameManager.GetInstance().GameEventId);

    /// <summary>What the event costs lies in the player's purse.</summary>
    public static bool HasFee(GameEventEntryDetail? entry) =>
        entry is not { eventEntry.Id: var id, eventCustomData.eventFee: not null } || GameManager.GetInstance().CanJoinGameEvent(id);

    /// <summary>Who is too poor for an event hears it before he waits for a room.</summary>
    public static bool CanPayFee(GameEventEntryDetail? entry)
    {
        if (HasFee(entry) || entry?.eventCustomData?.eventFee is not { } fee) return true;
        int price = (int)Math.Round(fee.Value);
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("FEE_TOO_HIGH", price, QZ_UtilityClass.GetRewardDescription(fee.Type, price)));
        return false;
    }

    /// <summary>From watching to playing. Who can't pay for the room's event goes on watching: the room would put him out.</summary>
    public static void TakePlace()
    {
        if (CanPayFee(Event)) GameManager.GetInstance().SFS.JoinAsPlayer();
    }

    /// <summary>Renews the session behind the loading picture; a refusal takes the picture away and is explained.</summary>
    public static void WithSession(Action go, Action<string> complain)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSessionManager.GetInstance().CreateSession((response, _) =>
        {
            if (response.IsSuccess)
            {
                go();
                return;
            }
            UIManager.Instance.PopLoadingScreen();
            complain(response.StatusMessage);
        });
    }

    /// <summary>Asks for a hidden-role room: an own one for a host, else the next that has space.</summary>
    public static void StartClassic(GameMode mode, GameMap map, Action onSent)
    {
        QZGameAnalyticsDataHandler.SetCurrentMatchMode(mode);
        WithSession(() =>
        {
            var sfs = GameManager.GetInstance().SFS;
            if (IsQuickPlay) sfs.QuickPlay(mode, map);
            else sfs.HostGame(mode, map, null);
            onSent();
        }, reason => ToastMessageHandler.Instance?.ShowToastmessage(reason));
    }
}
