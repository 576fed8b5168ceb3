using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Client;

/// <summary>Adds the island and the current round to the report of drive mode.</summary>
static class SquidReport
{
    public static void AddTo(JsonObject report)
    {
        var game = GameManager.GetInstance();
        if (game.GameData.Game is not { } room) return;
        var me = game.GameData.GetMyPlayer();
        if (room.SquidIslandData is { } island && game.Mode == GameMode.SQUID_ISLAND) report["island"] = new JsonObject
        {
            ["squad"] = $"{me?.PlayerRole}",
            ["left"] = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is { } until ? Math.Round(until, 1) : null,
            ["crowns"] = $"{island.GetWinCountForTeam(PlayerRole.PUMBLE)}:{island.GetWinCountForTeam(PlayerRole.DEVIL)} of {island.MaxRounds}",
            ["offers"] = SILTaskButtonManager.Instance?.Offers,
            ["tasks"] = new JsonObject(island.MyTasks.Select(task => KeyValuePair.Create(task.Id,
                (JsonNode?)(task.IsDone ? "done" : $"{task.ItemsCollected}/{task.ItemsNeeded}")))),
            ["at"] = game.GetMySRPlayerController() is { } figure
                ? new JsonArray(MathF.Round(figure.Node.WorldPosition.X, 1), MathF.Round(figure.Node.WorldPosition.Y, 1)) : null,
        };
        if (room.CurrentSquidGame == SquidGameType.NONE) return;
        report["round"] = new JsonObject
        {
            ["game"] = $"{room.CurrentSquidGame}",
            ["number"] = room.CurrentSquidGameRound,
            ["left"] = room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is { } left ? Math.Round(left, 1) : null,
            ["dead"] = me?.IsDead,
            ["in"] = room.PlayersInclGameEnd?.Count(player => player is { IsAlive: true, IsSpectator: false }),
            ["doll"] = SquidRound.Current is SRDollManager doll ? $"{doll.Status}" : null,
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
