using System.Globalization;
using System.Text.Json;

namespace Server;

/// <summary>
/// An event. It starts at the beginning of the first of its `Days` and ends at the beginning of the second, which is null if the event has no end. Days are
/// counted from the server's first start.
/// </summary>
/// <param name="TournamentId">Id of the event's leaderboard. `{n}` stands for the number of the run, since each run has its own.</param>
/// <param name="Data">What the client shows and reads. The server reads only mode, map, fee and prizes.</param>
/// <param name="Every">Days after which the event begins again, for ever; null if it doesn't repeat.</param>
public sealed record GameEvent(
    string Id,
    int Type,
    string Title,
    IReadOnlyList<string> Description,
    EventDoor Eligibility,
    string TournamentId,
    JsonElement Data,
    IReadOnlyList<int?> Days,
    int? Every = null)
{
    const string kRun = "{n}";

    /// <summary>Reward for the player's first win in each run of the event.</summary>
    public IReadOnlyList<Price> Prizes => Data.TryGetProperty("rew", out var prizes) ? GameContent.As<List<Price>>(prizes, Id) : [];

    public Price? Fee => Data.TryGetProperty("fee", out var fee) ? GameContent.As<Price>(fee, Id) : null;

    public int StartDay => Days[0]!.Value;

    /// <summary>The day at whose beginning the event ends; null if it has no end.</summary>
    public int? EndDay => Days[1];

    /// <summary>True if the event has an end.</summary>
    public bool IsTimed => EndDay is not null;

    public string BoardOf(Season run) => TournamentId.Replace(kRun, run.Number.ToString(CultureInfo.InvariantCulture));

    /// <summary>Number of the event's run to which a leaderboard belongs; null if the leaderboard isn't one of this event.</summary>
    public int? RunOfBoard(string board)
    {
        if (!TournamentId.EndsWith(kRun, StringComparison.Ordinal))
            return null;
        var prefix = TournamentId[..^kRun.Length];
        if (!board.StartsWith(prefix, StringComparison.Ordinal))
            return null;
        // Runs are also counted back from the first one, so a number may be 0 or negative.
        return int.TryParse(board[prefix.Length..], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var run) ? run : null;
    }
}
