using System.Text.Json.Nodes;

namespace Server;

/// <summary>Finds the winner of an event that is over, to be shown on its card.</summary>
public sealed class Winners(Events events, Boards boards, GameContent content)
{
    readonly Dictionary<string, string> _portraits = content.Config("jsons/heros").GetProperty("heros").EnumerateArray()
        .ToDictionary(hero => hero.GetProperty("id").GetString()!, hero => hero.GetProperty("sknm").GetString()!);

    /// <summary>The winner; null if the event isn't over, if it has no leaderboard, or if nobody has scored.</summary>
    public JsonObject? Of(PlayerCall call, GameEvent entry)
    {
        var run = events.Shown(entry, call.Now);
        var board = entry.BoardOf(run);
        if (board == "" || !Events.IsOver(run, call.Now) || boards.Leader(call, new Board(entry.Id, run, IsOfEvent: true)) is not { } winner)
            return null;
        var hero = winner.Game!.Equipped.GetValueOrDefault("character", "");
        // Clients open the leaderboard as the page about the winner.
        return new JsonObject
        {
            ["url"] = board,
            ["winner"] = new JsonObject { ["nm"] = winner.DisplayName, ["url"] = _portraits.GetValueOrDefault(hero, "") }
        };
    }
}
