using Protocol.Rooms;
using QZ_MiniTasks;
using VelMora.Core;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>What screens and matches ask about the current room, whichever kind it is.</summary>
public static class RoomQuestions
{
    extension(GameManager game)
    {
        public GameMap Map => game.GameData.Map is var map and not GameMap.NONE ? map : GameMap.MANSION;
        public GameMode Mode => game.GameData.Mode;
        public string GameEventId => game.GameData.EventId;
        public bool IsLive => game.GameData.State.IsLivesEnabled();
        public bool IsSwapHero => game.GameData.State.IsHeroSwapEnabled();
        public string? CurrentDPGMiniGameId => game.GameData.State.GetDevilsPlayground()?.CurrentMiniGame;

        public bool IsACS() => game.GameData.State is not null;
        public bool IsPublic() => game.GameData.Game?.GameSettings?.IsPublic ?? game.GameData.State.GeneralSettings()?.isPublic ?? false;
        public bool IsGameEvent() => game.GameData.Game?.EventId is { Length: > 0 };

        /// <summary>Not only until their leader is back.</summary>
        public bool LeadsFriends() => !game.IsPublic() && game.GameData.IsHost() && !game.StandsIn();

        /// <summary>The others' leader is away: whoever leads them meanwhile neither puts anybody out nor lets strangers in.</summary>
        public bool StandsIn() => game.GameData.Game is { } room ? room.StandsIn : game.GameData.State.Game().FindOne<Host>(Types.HOST) is { StandsIn: true };

        public bool HasRoom() => game.GameData.Game is not null || game.GameData.State is not null;

        /// <summary>Friends may play an event in a room of their own, too: whom they bring along is their affair.</summary>
        public bool IsPublicEvent() => game.IsGameEvent() && game.IsPublic();

        /// <summary>The name of the event that the room is for, else that of its mode.</summary>
        public string GetMatchName(GameMode mode) => GameManager.GetMatchName(game.GameEventId, mode, game.GameData.Map);

        public static string GetMatchName(string eventId, GameMode mode, GameMap map) =>
            (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) ?? FightAt(map, mode))?.eventEntry is { } entry
                ? ScriptLocalization.Get(entry.Title) : QZ_UtilityClass.GetModeName(mode);

        /// <summary>Only people: the game's own don't count.</summary>
        public int NumberPlayersJoined() => Math.Max(1, game.GameData.GetAllGamePlayersInclGameEnd()?.Count(player => !GamePeople.IsOne(player.Id)) ?? 1);
    }

    static GameEventEntryDetail? FightAt(GameMap map, GameMode mode) => MatchTraits.Of(mode).IsNamedByPlace
        ? GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId)?.Find(known => known.eventCustomData?.Map == (int)map)
        : null;

    /// <summary>Countdowns run on between the server's messages.</summary>
    public static void CountDownTimers(this State state, int milliseconds)
    {
        foreach (var ofType in state.Actors.Values)
            foreach (Actor actor in ofType.Values) CountDownTimers(actor, milliseconds);
    }

    static void CountDownTimers(Actor actor, int milliseconds)
    {
        if (!actor.Comps.TryGetValue(Types.TIMER, out var timers)) return;
        foreach (Comp timer in timers.Values)
            if (timer.Data is Acs.Timer { TimeLeft: >= 1 } running) running.TimeLeft = Math.Max(0, running.TimeLeft - milliseconds);
    }
}
