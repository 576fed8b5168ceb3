using Protocol.Rooms;

namespace Client;

/// <summary>The state of a shooter match and of its players.</summary>
public static class MatchProgress
{
    static readonly string[] sFinalStatuses = [Statuses.PW_SCORE_UPDATE, Statuses.PW_MINIGAME_DELAY, Statuses.PW_GAME_END];

    extension(Actor? player)
    {
        /// <summary>True for the local player, and for bots that run on this client.</summary>
        public bool IsPlayedHere() => player.IsMe() || player.IsMyBot();

        /// <summary>True for the local player and their allies. For spectators, the blue squad counts as their side.</summary>
        public bool IsOnMySide()
        {
            bool isWatching = GameManager.GetInstance().GameData.State.MyPlayer().IsSpectator();
            if (isWatching) return player?.PlayerIds()?.SquadId == Ids.SQUADB;
            return player.IsInMySquad();
        }

        /// <summary>Time left to revive a player who is down, as text such as "12s". Empty while somebody is reviving them.</summary>
        public string TimeOnGround()
        {
            bool isBeingRevived = player.GetTimer(Ids.PLAYER_REVIVE_TIMER) is not null;
            if (isBeingRevived || player.GetTimer(Ids.PLAYER_DOWN_TIMER) is not { IsRunning: true } timer) return "";
            int secondsRoundedUp = (timer.TimeLeft + 999) / 1000;
            return $"{secondsRoundedUp}s";
        }
    }

    extension(State? state)
    {
        public string MatchStatus() => state.Game().FindOne<Status>(Types.STATUS, Ids.PUMBLE_WAR_STATUS)?.CurrentStatus ?? "";
        public bool IsMatchRunning() => state.MatchStatus() == Statuses.PW_IN_MINIGAME;

        /// <summary>True from the moment the winners are shown. The result is fixed a few seconds earlier, when the round ends.</summary>
        public bool IsMatchOver() => sFinalStatuses.Contains(state.MatchStatus());
    }
}
