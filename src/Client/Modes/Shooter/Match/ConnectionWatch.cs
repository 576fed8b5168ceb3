using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Offers the way back into the match when the connection is lost, or the way home.</summary>
sealed class ConnectionWatch(GameManager game)
{
    const string kSlow = "High Latency, disconnecting.Please switch to a different server";
    /// <summary>Whose line breaks in the last seconds still finds the winners on the stage.</summary>
    const int kLeastPatience = 20;

    static int Patience => MatchRules.Of<LobbyRules>().KeepSeat.Match;

    /// <summary>The match is decided: nobody needs to come back.</summary>
    public bool HasEnded { get; set; }

    public RejoinInfo Info => MatchLine.Rejoin(SecondsLeft());

    /// <summary>Each loss is answered once.</summary>
    public void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is LatencyMearsuredEvent measured) QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(measured.Latency);
        if (told is not DisconnectedEvent lost) return;
        if (lost.Reason != DisconnectionReason.USER_REQUESTED_LEAVE) QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eAbandon;
        if (game.ProfileManager is { } profile) profile.IsAbandoned = false;
        switch (lost.Reason)
        {
            case DisconnectionReason.USER_REQUESTED_LEAVE:
                game.ForgetMatch();
                break;
            case DisconnectionReason.EVICT_KICKED:
                QZPopUpManager.Instance?.ShowKickOutPopUp();
                break;
            case DisconnectionReason.EVICT_HIGH_LATENCY:
                QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(ScriptLocalization.Get(kSlow));
                break;
            case DisconnectionReason.CONNECTION_FAILED:
            case DisconnectionReason.APP_BACKGROUNDED:
            case DisconnectionReason.EVICT_INACTIVE_FOR_LONG:
                CheckRejoinOrDisconnect();
                break;
        }
        UIManager.Instance.CloseScreen(ScreenId.TDMSquadRevealScreenId, false);
    }

    public void CheckRejoinOrDisconnect()
    {
        // The winners are on the stage, or he has gone before the end and reads his rank: the line is not needed any more.
        if (HasEnded || game.GameData.State.IsMatchOver()) return;
        if (game.GameData.State.MyPlayer().GetPlayerStats() is { } stats) LocalStorage.Instance.SetInt(PWGameManager.kPumbleWarsDeathCount, stats.totalDeath);
        if (PWGameManager.Instance?.mainPlayer is { } mine && mine.IsAlive()) mine.InputController.SavePowerUpSlotsData();
        MatchLine.OfferWayBack(SecondsLeft());
    }

    int SecondsLeft()
    {
        Actor? room = game.GameData.State.Game();
        var round = room.FindOne<Status>(Types.STATUS, game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        return room.GetTimer(round?.TimerId ?? "") is { } timer ? Math.Min(Math.Max(timer.TimeLeft / 1000, kLeastPatience), Patience) : Patience;
    }
}
