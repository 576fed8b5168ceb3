using Protocol.Rooms;
using Tarsel.Analytics;

namespace Client;

/// <summary>Reacts to a lost connection during a match: offers a rejoin, or tells the player why there is none.</summary>
sealed class ConnectionWatch(GameManager game)
{
    const string kHighLatency = "High Latency, disconnecting.Please switch to a different server";
    /// <summary>Shortest time in seconds for which a rejoin is offered. Even if the round ends sooner, the player still sees the winners.</summary>
    const int kMinRejoinTime = 20;

    static int MaxRejoinTime => MatchRules.Of<LobbyRules>().KeepSeat.Match;

    /// <summary>True once the match has ended for the local player, who then needs no rejoin.</summary>
    public bool HasEnded { get; set; }

    public RejoinInfo Info => MatchLine.RejoinInfoFor(RejoinTime());

    /// <summary>Handles lost connections: tells the player why, offers a rejoin, or forgets the match if the player has left it.</summary>
    public void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is LatencyMearsuredEvent measured) QZGameAnalyticsDataHandler.Instance.PingRateChangeList.Add(measured.Latency);
        if (gameEvent is not DisconnectedEvent lost) return;
        bool hasLeftOnPurpose = lost.Reason == DisconnectionReason.USER_REQUESTED_LEAVE;
        // If the player quits the match on purpose, QuitMatch reports it.
        if (!hasLeftOnPurpose) QZGameAnalyticsDataHandler.Instance.PlayerDeathReason = QZPlayerDeathReason.eAbandon;
        // Despite its name, this flag is true while the player is in a match.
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
                QZPopUpManager.Instance?.ShowDefaultAlertWithBackToGameOptionScreen(ScriptLocalization.Get(kHighLatency));
                break;
            case DisconnectionReason.CONNECTION_FAILED:
            case DisconnectionReason.APP_BACKGROUNDED:
            case DisconnectionReason.EVICT_INACTIVE_FOR_LONG:
                CheckRejoinOrDisconnect();
                break;
        }
        UIManager.Instance.CloseScreen(ScreenId.TDMSquadRevealScreenId, playAnimation: false);
    }

    public void CheckRejoinOrDisconnect()
    {
        // Nobody needs the connection to look at the results.
        if (HasEnded || game.GameData.State.IsMatchOver()) return;
        // After a rejoin, the number of knock-outs shows whether the player was knocked out meanwhile.
        if (game.GameData.State.MyPlayer().GetPlayerStats() is { } stats) LocalStorage.Instance.SetInt(PWGameManager.kPumbleWarsDeathCount, stats.totalDeath);
        if (PWGameManager.Instance?.mainPlayer is { } mine && mine.IsAlive()) mine.InputController.SavePowerUpSlotsData();
        MatchLine.OfferRejoin(RejoinTime());
    }

    /// <summary>Seconds for which a rejoin is offered: until the round ends, within a minimum and a maximum.</summary>
    int RejoinTime()
    {
        Actor? room = game.GameData.State.Game();
        var round = room.FindOne<Status>(Types.STATUS, game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        if (room.GetTimer(round?.TimerId ?? "") is not { } timer) return MaxRejoinTime;
        int secondsOfRound = timer.TimeLeft / 1000;
        return Math.Min(Math.Max(secondsOfRound, kMinRejoinTime), MaxRejoinTime);
    }
}
