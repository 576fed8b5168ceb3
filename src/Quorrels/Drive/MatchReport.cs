/*
 * Adds the state of the current room to a report that the caller owns, reading the live game data
 * without changing it. Room values come first, then the same description is used for the own
 * player and for the others, so both have equal keys.
 */
using System.Text.Json.Nodes;
using Client;
using Protocol.Rooms;

namespace Quorrels;

/// <summary>How the match stands: the room, me and everybody else.</summary>
static class MatchReport
{
    static GameManager Game => GameManager.GetInstance();

    internal static void AddTo(JsonObject report)
    {
        // Without a room the report stays as it was, with none of the three keys.
        if (Game.GameData.State is not { } room) return;
        // Used only for its timer. If the status or its timer is missing, "left" becomes 0.
        var round = room.Game().FindOne<Status>(Types.STATUS, Game.IsBRGameMode() ? Ids.BR_STATUS : Ids.TDM_STATUS);
        report["room"] = new JsonObject
        {
            ["code"] = room.GeneralSettings()?.code,
            ["mode"] = Game.Mode.ToString(),
            ["map"] = Game.Map.ToString(),
            ["status"] = room.Game().FindOne<Status>(Types.STATUS)?.CurrentStatus,
            ["match"] = room.Game().FindOne<Status>(Types.STATUS, Ids.PUMBLE_WAR_STATUS)?.CurrentStatus,
            ["left"] = (room.Game().GetTimer(round?.TimerId ?? "")?.TimeLeft ?? 0) / 1000,
            ["blue"] = room.FindOne(Types.SQUAD, Ids.SQUADB).GetScore(),
            ["red"] = room.FindOne(Types.SQUAD, "sR").GetScore(),
        };
        if (room.MyPlayer() is { } me) report["me"] = Describe(me);
        // Bots and spectators are listed too, told apart by "bot" and "watches".
        report["players"] = new JsonArray([.. room.Players().Where(player => !player.IsMe()).Select(Describe)]);
    }

    /// <summary>
    /// Missing data gives a null value under its key instead of an exception.
    /// </summary>
    static JsonObject Describe(Actor player)
    {
        var stats = player.GetPlayerStats();
        // Null if no PWPlayerController is stored under the player's id. "place" is then null as
        // well.
        var figure = (Game.GameObjectData.PWPlayerDict.GetValueOrDefault(player.Id) as PWPlayerController)?.Node.WorldPosition;
        return new JsonObject
        {
            ["name"] = player.Avatar()?.DisplayName,
            ["squad"] = player.PlayerIds()?.SquadId,
            ["bot"] = player.IsBot(),
            ["watches"] = player.IsSpectator(),
            ["health"] = player.GetHealth()?.health,
            ["out"] = stats?.isKilled,
            ["down"] = player.IsDown(),
            ["kills"] = stats?.totalKill,
            ["deaths"] = stats?.totalDeath,
            ["place"] = figure is { } at ? $"{at.X:0.0} {at.Y:0.0}" : null,
        };
    }
}
