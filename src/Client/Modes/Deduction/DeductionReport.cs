/*
 * Writes a snapshot of the running match into the caller's JSON object under the key "match".
 * AddTo gathers the values from the room, the local player and the scene's managers, Person turns
 * each figure into an entry of "people", and Seconds rounds the timers.
 */
using System.Text.Json.Nodes;
using Protocol.Rooms;

namespace Client;

/// <summary>Adds a hidden-role match to the report of drive mode: the player's role, the available actions and everybody's position.</summary>
static class DeductionReport
{
    public static void AddTo(JsonObject report)
    {
        var game = GameManager.GetInstance();
        // Without a room or a fully started scene, the report gets no "match" key.
        if (game.GameData.Game is not { } room || GameSceneManager.Instance is not { startCallDone: true }) return;
        var me = game.GameData.GetMyPlayer();
        // If the local player is unknown, "role" becomes an empty text, while "dead" and "rests"
        // become null.
        report["match"] = new JsonObject
        {
            ["role"] = me is { IsSpectator: true } ? "SPECTATOR" : $"{me?.PlayerRole}",
            ["dead"] = me?.IsDead,
            ["left"] = Seconds(room.TimeLeftForTimerType(TimerType.STATUS_CHANGE_IN)),
            ["tasks"] = $"{room.CompletedTaskCount}/{room.TotalTaskCount}",
            ["room"] = InGameManager.Instance?.iRoomID,
            ["offers"] = ButtonManager.Instance?.Offers,
            ["rests"] = Seconds(me?.TimeLeftForTimerType(TimerType.KILL_COOLDOWN)),
            ["sabotage"] = game.GameData.GetActiveSabotageId(),
            ["maze"] = $"{room.MazeState?.MazeStatus}",
            ["bodies"] = game.GameObjectData.DeadbodyDict.Values.Count(body => body.IsAlive()),
            ["people"] = new JsonArray([.. MatchPeople.All.Select(Person)]),
        };
    }

    /// <summary>
    /// "shown" can stay true in a vent or hiding place, because ShowLook only scales the look to
    /// zero and leaves the node active.
    /// </summary>
    static JsonNode Person(PlayerController figure) => new JsonObject
    {
        ["name"] = figure.Player?.Avatar?.DisplayName,
        ["me"] = figure.mainPlayer,
        ["at"] = figure.IsFarOff ? null : new JsonArray(MathF.Round(figure.Node.WorldPosition.X, 1), MathF.Round(figure.Node.WorldPosition.Y, 1)),
        ["devil"] = figure.Player?.IsDevil,
        ["dead"] = figure.Player?.IsDead,
        ["caught"] = figure.Player?.IsCaptured,
        ["shown"] = figure.Node.IsActive,
    };

    /// <summary>
    /// Keeps null for a missing timer; 12.34 becomes 12.3.
    /// </summary>
    static double? Seconds(float? value) => value is { } time ? Math.Round(time, 1) : null;
}
