using Protocol.Rooms;
using QZ_UIScreens;
using Tarsel.Analytics;

namespace Client;

/// <summary>Steps for entering a room, shared by all menus.</summary>
static class RoomEntry
{
    /// <summary>True unless the player has asked for a room of their own.</summary>
    public static bool IsQuickPlay => QZGameAnalyticsDataHandler.GetCurntMatchType() != QZGameOptions.eHostGame;

    /// <summary>Whether there is a connection that is fast enough. Shows an alert if there isn't.</summary>
    public static bool CheckConnectionOrShowAlert() => QZ_UtilityClass.CheckForInternetOrShowAlert() && QZ_UtilityClass.CheckForInternetSpeed();

    /// <summary>Opens the hidden-role modes for quick play.</summary>
    public static void OpenQuickPlay() => OpenQuickPlay(beginsHunt: false);

    /// <param name="beginsHunt">True to choose the first mode, Devil Hunt, as if the player had tapped its card.</param>
    public static void OpenQuickPlay(bool beginsHunt)
    {
        QZGameAnalyticsDataHandler.SetCurrentMatchType(QZGameOptions.eQuickPlay);
        QZGameAnalyticsDataHandler.SetCurrentMatchJoinType(GameJoinType.Quick_Play);
        GameModeScreen.Open(beginsHunt);
    }

    /// <summary>
    /// Called when the server has let the player into a room. Loads the lobby behind the loading screen, or the match if that is already running.
    /// </summary>
    public static void GoToLobby()
    {
        UIManager.Instance.PushLoadingScreen(isScene: true);
        QZUIManager.Instance.LoadGameLobby(isRejoin: false, hideLoading: false);
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
    }

    /// <summary>Whether the player may take part in the event. If they must sign up for it first, its page opens.</summary>
    public static bool CheckSignUpOrOpenPage(GameEventEntryDetail? entry)
    {
        // The player may have signed up since the entry was shown.
        var current = GameEventManager.GetInstance()?.GetEventDetails(entry?.eventEntry?.Id);
        if (current is not { MustRegister: true }) return true;
        EventSeasonDetailScreen.Open(current.eventEntry!.Id, ScreenId.HomeScreenId);
        return false;
    }

    /// <summary>The event of the current room; null if the room isn't for an event.</summary>
    public static GameEventEntryDetail? Event => GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(GameManager.GetInstance().GameEventId);

    /// <summary>Whether the player has enough for the event's fee, or the event has none.</summary>
    public static bool CanAfford(GameEventEntryDetail? entry)
    {
        if (entry is { eventEntry.Id: var id, eventCustomData.eventFee: not null }) return GameManager.GetInstance().CanJoinGameEvent(id);
        return true;
    }

    /// <summary>Whether the player can pay the event's fee. If not, shows a message with the fee.</summary>
    public static bool CheckFeeOrShowMessage(GameEventEntryDetail? entry)
    {
        if (entry?.eventCustomData?.eventFee is not { } fee || CanAfford(entry)) return true;
        int price = (int)Math.Round(fee.Value);
        ToastMessageHandler.Instance?.ShowToastmessage(ScriptLocalization.Format("FEE_TOO_HIGH", price, QZ_UtilityClass.GetRewardDescription(fee.Type, price)));
        return false;
    }

    /// <summary>Makes a spectator take part. One who can't pay the fee of the room's event keeps watching.</summary>
    public static void JoinAsPlayer()
    {
        if (CheckFeeOrShowMessage(Event)) GameManager.GetInstance().SFS.JoinAsPlayer();
    }

    /// <summary>
    /// Opens the loading screen and renews the session. After a success, the loading screen stays open. After a failure it closes, and the second callback
    /// receives the reason.
    /// </summary>
    public static void WithSession(Action onReady, Action<string> onFailed)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSessionManager.GetInstance().CreateSession((response, _) =>
        {
            if (response.IsSuccess)
            {
                onReady();
                return;
            }
            UIManager.Instance.PopLoadingScreen();
            onFailed(response.StatusMessage);
        });
    }

    /// <summary>Asks the server for a hidden-role room: the player's own if they host, else a public one.</summary>
    public static void StartClassic(GameMode mode, GameMap map, Action onSent)
    {
        QZGameAnalyticsDataHandler.SetCurrentMatchMode(mode);
        WithSession(() =>
        {
            var sfs = GameManager.GetInstance().SFS;
            if (IsQuickPlay) sfs.QuickPlay(mode, map);
            else sfs.HostGame(mode, map, eventId: null);
            onSent();
        }, reason => ToastMessageHandler.Instance?.ShowToastmessage(reason));
    }
}
