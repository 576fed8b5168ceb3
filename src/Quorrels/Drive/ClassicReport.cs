/*
 * Adds the current classic room to a JSON report: its settings, the local player and the other
 * players. AddTo reads them through GameManager and uses Describe for both kinds of player, so
 * their entries have the same keys.
 */
using System.Text.Json.Nodes;
using Client;
using Protocol.Rooms;

namespace Quorrels;

/// <summary>How a classic room stands: its settings, me and everybody else.</summary>
static class ClassicReport
{
    static GameManager Game => GameManager.GetInstance();

    internal static void AddTo(JsonObject report)
    {
        // Without a game or its settings the report stays unchanged, so none of the three keys
        // appears.
        if (Game.GameData.Game is not { GameSettings: { } settings } room) return;
        report["room"] = new JsonObject
        {
            ["code"] = room.Code,
            ["mode"] = settings.Mode.ToString(),
            ["map"] = settings.Map.ToString(),
            ["status"] = room.GameStatus.ToString(),
            ["public"] = settings.IsPublic,
            ["speed"] = settings.PlayerSpeed,
        };
        if (Game.GameData.GetMyPlayer() is { } me) report["me"] = Describe(me);
        report["players"] = new JsonArray([.. room.Players.Where(player => !player.IsMe).Select(Describe)]);
    }

    /// <summary>
    /// The place is null for a player without a controller, otherwise world x and y rounded to one
    /// decimal.
    /// </summary>
    static JsonObject Describe(Player player) => new()
    {
        ["name"] = player.Avatar?.DisplayName,
        ["host"] = player.IsHost,
        ["bot"] = player.IsBot,
        ["watches"] = player.IsSpectator,
        ["place"] = Game.GetPlayerController(player.Id)?.Node.WorldPosition is { } at ? $"{at.X:0.0} {at.Y:0.0}" : null,
    };
}
