using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Client;

/// <summary>What drive mode tells of a round: which it is, how long it lasts, and who is where.</summary>
static class SquidReport
{
    public static void AddTo(JsonObject report)
    {
        var game = GameManager.GetInstance();
        if (game.GameData.Game is not { CurrentSquidGame: not SquidGameType.NONE } room) return;
        var me = game.GameData.GetMyPlayer();
        report["round"] = new JsonObject
        {
            ["game"] = $"{room.CurrentSquidGame}",
            ["number"] = room.CurrentSquidGameRound,
            ["left"] = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is { } left ? Math.Round(left, 1) : null,
            ["dead"] = me?.IsDead,
            ["in"] = room.PlayersInclGameEnd?.Count(player => player is { IsAlive: true, IsSpectator: false }),
            ["people"] = new JsonArray([.. game.SRFigures().Select(Person)]),
        };
    }

    static JsonNode Person(SRPlayerController figure) => new JsonObject
    {
        ["name"] = figure.Player?.Avatar?.DisplayName,
        ["me"] = figure.mainPlayer,
        ["at"] = new JsonArray(MathF.Round(figure.Node.WorldPosition.X, 1), MathF.Round(figure.Node.WorldPosition.Y, 1)),
        ["does"] = $"{figure.pCurrPlayerState}",
        ["dead"] = figure.Player?.IsDead,
    };
}
