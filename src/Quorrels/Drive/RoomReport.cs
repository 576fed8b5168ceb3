/*
 * Adds the current room to a JSON report under the keys room, me and players. AddTo chooses the
 * source: AddClassic describes a classic game with its players, while another room gives only its
 * code, mode, map and status. Describe gives the local player and the others the same form.
 */
using System.Text.Json.Nodes;
using Client;
using Protocol.Rooms;
using Tarsel;

namespace Quorrels;

/// <summary>Reports the current room and, if it is a classic one, its players. The match family reports the rest.</summary>
static class RoomReport
{
    static GameManager Game => GameManager.GetInstance();

    internal static void AddTo(JsonObject report)
    {
        // A classic game whose settings are null falls through to the second case. With neither a
        // game nor a state, the report gets no room key.
        if (Game.GameData.Game is { GameSettings: { } settings } classic) AddClassic(report, classic, settings);
        else if (Game.GameData.State is { } room)
            report["room"] = new JsonObject
            {
                ["code"] = room.GeneralSettings()?.code,
                ["mode"] = Game.Mode.ToString(),
                ["map"] = Game.Map.ToString(),
                ["status"] = Util.GetGameStatus()?.CurrentStatus,
            };
    }

    static void AddClassic(JsonObject report, Game room, GameSettings settings)
    {
        report["room"] = new JsonObject
        {
            ["code"] = room.Code,
            ["mode"] = settings.Mode.ToString(),
            ["map"] = settings.Map.ToString(),
            ["status"] = room.GameStatus.ToString(),
            ["public"] = settings.IsPublic,
            ["speed"] = settings.PlayerSpeed,
        };
        // The key is missing if there is no local player. The list below leaves that player out,
        // so nobody is reported twice.
        if (Game.GameData.GetMyPlayer() is { } me) report["me"] = Describe(me);
        report["players"] = new JsonArray([.. room.Players.Where(player => !player.IsMe).Select(Describe)]);
    }

    /// <summary>
    /// Without an avatar, name and wears are null; without a controller, place is null. Coordinates
    /// are rounded to one decimal: 3.14 and 2 become "3.1 2.0".
    /// </summary>
    static JsonObject Describe(Player player) => new()
    {
        ["name"] = player.Avatar?.DisplayName,
        ["host"] = player.IsHost,
        ["bot"] = player.IsBot,
        ["watches"] = player.IsSpectator,
        ["wears"] = player.Avatar is { } look ? $"{player.Hero?.heroAvatarId} {look.Hat} {look.Pet} colour {look.Color}" : null,
        ["place"] = Game.GetPlayerController(player.Id)?.Node.WorldPosition is { } at ? $"{at.X:0.0} {at.Y:0.0}" : null,
    };
}
