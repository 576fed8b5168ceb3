/*
 * Gathers the match's status, scores and figures from PartyRoom into one JSON object under the key
 * "party"; without a party the report stays as it was.
 */
using System.Text.Json.Nodes;

namespace Client;

/// <summary>Adds the state of a Pool Party match to the report of drive mode.</summary>
static class PartyReport
{
    public static void AddTo(JsonObject report)
    {
        if (PartyRoom.Party is not { } party) return;
        // The id of the current game is also the id of its status, which gives both stage and
        // seconds left: 12.34 is reported as 12.3, and a missing timer as null.
        report["party"] = new JsonObject
        {
            ["status"] = PartyRoom.PartyStatus,
            ["game"] = party.CurrentMiniGame,
            ["games"] = string.Join(' ', party.miniGameList),
            ["stage"] = PartyRoom.StatusOf(party.CurrentMiniGame),
            ["left"] = PartyRoom.TimeLeft(party.CurrentMiniGame) is { } left ? Math.Round(left, 1) : null,
            ["mine"] = PartyRoom.MySquadId,
            ["out"] = PartyRoom.Me.IsEleminated(),
            ["scores"] = new JsonObject(party.SquadIds.Select(id => KeyValuePair.Create(id, (JsonNode?)PartyRoom.ScoreOf(id)))),
            ["people"] = new JsonArray([.. PartyRoom.Figures.Select(DescribeFigure)]),
        };
    }

    /// <summary>
    /// Gets only figures that are alive, since PartyRoom.Figures filters out the others.
    /// </summary>
    static JsonNode DescribeFigure(DPGPlayerController figure) => new JsonObject
    {
        ["name"] = figure.Player.Avatar()?.DisplayName,
        ["me"] = figure.mainPlayer,
        ["at"] = new JsonArray(MathF.Round(figure.Node.WorldPosition.X, 1), MathF.Round(figure.Node.WorldPosition.Y, 1)),
        ["does"] = $"{figure.State}",
        ["out"] = figure.IsOut,
    };
}
