using Protocol.Rooms;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>What screens and matches ask about the current room, whichever kind it is.</summary>
public static class RoomQuestions
{
    const string kRumbleMap = "RC";
    const string kRoyaleMode = "QVBR";
    const string kRedSquad = "sR";

    extension(GameManager game)
    {
        public GameMap Map => game.GameData.Map is var map and not GameMap.NONE ? map : GameMap.MANSION;
        public GameMode Mode => game.GameData.Mode;
        public string GameEventId => game.GameData.EventId;
        public bool IsLive => game.GameData.State.IsLivesEnabled();
        public bool IsSwapHero => game.GameData.State.IsHeroSwapEnabled();
        public string? CurrentDPGMiniGameId => game.GameData.State.GetDevilsPlayground()?.CurrentMiniGame;
        public bool IsFloorIsLava => game.CurrentDPGMiniGameId == "fil";
        public bool IsGoForGold => game.CurrentDPGMiniGameId == "gfg";

        /// <summary>I am in the red squad of a match whose own side is always shown blue.</summary>
        public bool isSwitchTeamColor =>
            game.GameData.State is { } state && state.GetPumbleWarTDMDetails() is { isMyTeamBlue: true }
            && state.MyPlayer() is { } me && !me.IsSpectator() && me.PlayerIds()?.SquadId == kRedSquad;

        public bool IsACS() => game.GameData.State is not null;
        public bool IsPublic() => game.GameData.Game?.GameSettings?.IsPublic ?? game.GameData.State.GeneralSettings()?.isPublic ?? false;
        public bool IsGameEvent() => game.GameData.Game?.EventId is { Length: > 0 };
        public int NumberPlayersJoined() => Math.Max(1, game.GameData.GetAllGamePlayersInclGameEnd()?.Count ?? 1);
        public bool IsRumbleGameMode() => game.GameData.State.GeneralSettings()?.map == kRumbleMap;
        public bool IsBRGameMode() => game.IsACS() && game.Mode == GameMode.BATTLE_ROYALE;
        public bool IsTDMGameMode() => game.IsACS() && game.Mode == GameMode.QUORREL;

        public bool IsSquadBRGameMode() =>
            game.GameData.State is { } state && state.GeneralSettings()?.mode == kRoyaleMode
            && state.GetSquadByActor(state.Players().FirstOrDefault())?.Players.Count > 1;
    }

    /// <summary>Countdowns run on between the server's messages.</summary>
    public static void CountDownTimers(this State state, int milliseconds)
    {
        foreach (var ofType in state.Actors.Values)
            foreach (Actor actor in ofType.Values)
                if (actor.Comps.TryGetValue(Types.TIMER, out var timers))
                    foreach (Comp timer in timers.Values)
                        if (timer.Data is Acs.Timer { TimeLeft: >= 1 } running) running.TimeLeft = Math.Max(0, running.TimeLeft - milliseconds);
    }
}
