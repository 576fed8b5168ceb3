using Protocol.Rooms;
using QZ_MiniTasks;
using VelMora.Core;
using Acs = Protocol.Rooms.Acs;

namespace Client;

/// <summary>Data of the current room for screens and matches. Works for classic and for actor-component rooms.</summary>
public static class RoomInfo
{
    extension(GameManager game)
    {
        public GameMap Map => game.GameData.Map == GameMap.NONE ? GameMap.MANSION : game.GameData.Map;
        public GameMode Mode => game.GameData.Mode;
        public string GameEventId => game.GameData.EventId;

        /// <summary>True if players have a limited number of lives.</summary>
        public bool IsLive => game.GameData.State.IsLivesEnabled();
        public bool IsSwapHero => game.GameData.State.IsHeroSwapEnabled();
        public string? CurrentDPGMiniGameId => game.GameData.State.GetDevilsPlayground()?.CurrentMiniGame;

        public bool IsACS() => game.GameData.State is not null;
        public bool IsPublic() => game.GameData.Game?.GameSettings?.IsPublic ?? game.GameData.State.GeneralSettings()?.isPublic ?? false;

        /// <summary>True for an event in a classic room. Always false in actor-component rooms.</summary>
        public bool IsGameEvent() => game.GameData.Game?.EventId is { Length: > 0 };

        /// <summary>True if the player hosts a private room, and doesn't only stand in for its host.</summary>
        public bool LeadsFriends() => !game.IsPublic() && game.GameData.IsHost() && !game.StandsIn();

        /// <summary>True while the actual host is away and another player stands in. A stand-in can't kick players or make the room public.</summary>
        public bool StandsIn() => game.GameData.Game is { } room ? room.StandsIn : game.GameData.State.Game().FindOne<Host>(Types.HOST) is { StandsIn: true };

        public bool HasRoom() => game.GameData.Game is not null || game.GameData.State is not null;

        /// <summary>True for an event in a public classic room. Players can't share its code or invite friends.</summary>
        public bool IsPublicEvent() => game.IsGameEvent() && game.IsPublic();

        /// <summary>The name of the room's event, or else of the mode. Some modes are called after the event on the room's map.</summary>
        public string GetMatchName(GameMode mode) => GameManager.GetMatchName(game.GameEventId, mode, game.GameData.Map);

        public static string GetMatchName(string eventId, GameMode mode, GameMap map)
        {
            var detail = GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId) ?? EventNaming(mode, map);
            return detail?.eventEntry is { } entry ? ScriptLocalization.Get(entry.Title) : QZ_UtilityClass.GetModeName(mode);
        }

        /// <summary>Number of players in the room, without bots; at least 1. Spectators are counted only in classic rooms.</summary>
        public int NumberPlayersJoined() => Math.Max(1, game.GameData.GetAllGamePlayersInclGameEnd()?.Count(player => !BotIds.IsBot(player.Id)) ?? 1);
    }

    /// <summary>The event whose name is shown instead of the mode's on this map; null if there is none.</summary>
    static GameEventEntryDetail? EventNaming(GameMode mode, GameMap map)
    {
        if (!MatchTraits.Of(mode).IsNamedByPlace) return null;
        var events = GameEventManager.GetInstance()?.GetGameEventEntryDetails(VLConstants.ClientGameId);
        return events?.Find(known => known.eventCustomData?.Map == (int)map);
    }

    /// <summary>Counts down the room's timers between the server's messages.</summary>
    public static void CountDownTimers(this State state, int milliseconds)
    {
        foreach (var ofType in state.Actors.Values)
            foreach (Actor actor in ofType.Values) CountDownTimers(actor, milliseconds);
    }

    static void CountDownTimers(Actor actor, int milliseconds)
    {
        if (!actor.Comps.TryGetValue(Types.TIMER, out var timers)) return;
        foreach (Comp timer in timers.Values)
            if (timer.Data is Acs.Timer { TimeLeft: > 0 } running) running.TimeLeft = Math.Max(0, running.TimeLeft - milliseconds);
    }
}
