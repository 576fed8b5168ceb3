using Protocol.Rooms;

namespace Client;

/// <summary>How far a shooter match has come.</summary>
public static class MatchProgress
{
    static readonly string[] sFinal = [Statuses.PW_SCORE_UPDATE, Statuses.PW_MINIGAME_DELAY, Statuses.PW_GAME_END];

    extension(Actor? player)
    {
        /// <summary>He is me, or a bot that lives on my client.</summary>
        public bool IsPlayedHere() => player.IsMe() || player.IsMyBot();

        /// <summary>Who only watches is for blue.</summary>
        public bool IsOnMySide() =>
            GameManager.GetInstance().GameData.State.MyPlayer().IsSpectator() ? player?.PlayerIds()?.SquadId == Ids.SQUADB : player.IsInMySquad();

        /// <summary>The seconds that he has left on the ground, as his squad reads them; empty while a friend helps him up.</summary>
        public string TimeOnGround() =>
            player.GetTimer(Ids.PLAYER_REVIVE_TIMER) is null && player.GetTimer(Ids.PLAYER_DOWN_TIMER) is { IsRunning: true } timer
                ? $"{(timer.TimeLeft + 999) / 1000}s"
                : "";
    }

    extension(State? state)
    {
        public string MatchStatus() => state.Game().FindOne<Status>(Types.STATUS, Ids.PUMBLE_WAR_STATUS)?.CurrentStatus ?? "";
        public bool IsMatchRunning() => state.MatchStatus() == Statuses.PW_IN_MINIGAME;

        /// <summary>There is a result, and nothing changes it any more.</summary>
        public bool IsMatchOver() => sFinal.Contains(state.MatchStatus());
    }
}
