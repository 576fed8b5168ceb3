/*
 * Writes the state of the match into a JSON report as up to two sections, "island" and "round".
 * AddTo decides which of them apply and has each built from the room, the local player and the
 * figures in the scene. It only reads game state, and values that aren't available become null
 * instead of stopping the report.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;
using RoomTask = Protocol.Rooms.Classic.Task;

namespace Client;

/// <summary>Adds the island and the current round to the report of drive mode.</summary>
static class SquidReport
{
    /// <summary>
    /// Without a room the report stays as it was. The two sections are checked separately, so both
    /// appear while a round runs on the island.
    /// </summary>
    public static void AddTo(JsonObject report)
    {
        var game = GameManager.GetInstance();
        if (game.GameData.Game is not { } room) return;
        if (room.SquidIslandData is { } island && game.Mode == GameMode.SQUID_ISLAND) report["island"] = DescribeIsland(game, room, island);
        if (room.CurrentSquidGame != SquidGameType.NONE) report["round"] = DescribeRound(game, room);
    }

    /// <summary>
    /// Crowns are written with PUMBLE first, e.g. "2:1 of 5" for two wins against one with
    /// MaxRounds at 5. Task ids become JSON keys, so they must be unique.
    /// </summary>
    static JsonObject DescribeIsland(GameManager game, Game room, SquidIslandData island) => new()
    {
        ["squad"] = $"{game.GameData.GetMyPlayer()?.PlayerRole}",
        ["left"] = SecondsLeft(room),
        ["crowns"] = $"{island.GetWinCountForTeam(PlayerRole.PUMBLE)}:{island.GetWinCountForTeam(PlayerRole.DEVIL)} of {island.MaxRounds}",
        ["offers"] = SILTaskButtonManager.Instance?.Offers,
        ["tasks"] = new JsonObject(island.MyTasks.Select(task => KeyValuePair.Create<string, JsonNode?>(task.Id, ProgressOf(task)))),
        ["at"] = game.GetMySRPlayerController() is { } figure ? PositionOf(figure) : null,
    };

    /// <summary>
    /// "in" counts living players from the room's list, whereas "people" lists figures in the
    /// scene, so the two can differ. "doll" is null unless the current round is run by
    /// SRDollManager.
    /// </summary>
    static JsonObject DescribeRound(GameManager game, Game room) => new()
    {
        ["game"] = $"{room.CurrentSquidGame}",
        ["number"] = room.CurrentSquidGameRound,
        ["left"] = SecondsLeft(room),
        ["dead"] = game.GameData.GetMyPlayer()?.IsDead,
        ["in"] = room.PlayersInclGameEnd?.Count(player => player is { IsAlive: true, IsSpectator: false }),
        ["doll"] = SquidRound.Current is SRDollManager doll ? $"{doll.Status}" : null,
        ["people"] = new JsonArray([.. game.SRFigures().Select(Person)]),
    };

    static JsonNode Person(SRPlayerController figure) => new JsonObject
    {
        ["name"] = figure.Player?.Avatar?.DisplayName,
        ["me"] = figure.mainPlayer,
        ["at"] = PositionOf(figure),
        ["does"] = $"{figure.pCurrPlayerState}",
        ["dead"] = figure.Player?.IsDead,
    };

    /// <summary>Seconds until the room's next status; null if there is no time limit.</summary>
    static double? SecondsLeft(Game room) => room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN) is { } left ? Math.Round(left, 1) : null;

    /// <summary>
    /// A task that is done hides its counts; otherwise 2 of 5 items gives "2/5".
    /// </summary>
    static string ProgressOf(RoomTask task) => task.IsDone ? "done" : $"{task.ItemsCollected}/{task.ItemsNeeded}";

    /// <summary>
    /// Gives x, then y, in world coordinates, rounded to one decimal.
    /// </summary>
    static JsonArray PositionOf(SRPlayerController figure)
    {
        var place = figure.Node.WorldPosition;
        return new(MathF.Round(place.X, 1), MathF.Round(place.Y, 1));
    }
}
