using System.Globalization;
using System.Text.Json;

namespace Server;

/// <summary>One event. `Days` count from the first start of the server; the second is null when it has no end.</summary>
/// <param name="TournamentId">Its board; {n} stands for the number of the run, for each has a board of its own.</param>
/// <param name="Data">What the client shows and reads; the server reads its fee.</param>
/// <param name="Every">After so many days it begins again, for ever.</param>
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

    /// <summary>What the first win in each run pays.</summary>
    public IReadOnlyList<Price> Prizes => Data.TryGetProperty("rew", out var prizes) ? GameContent.As<List<Price>>(prizes, Id) : [];

    public Price? Fee => Data.TryGetProperty("fee", out var fee) ? GameContent.As<Price>(fee, Id) : null;

    /// <summary>An event for some days, not one that is always open.</summary>
    public bool IsTimed => Days[1] is not null;

    public string BoardOf(Season run) => TournamentId.Replace(kRun, run.Number.ToString(CultureInfo.InvariantCulture));

    /// <summary>The run to which a board belongs, null if it is not one of this event.</summary>
    public int? RunOfBoard(string board)
    {
        var start = TournamentId.Length - kRun.Length;
        return TournamentId.EndsWith(kRun, StringComparison.Ordinal) && board.StartsWith(TournamentId[..start], StringComparison.Ordinal)
            && int.TryParse(board[start..], NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var run) ? run : null;
    }
}
