using System.Text.Json;

namespace Server;

/// <summary>One event. `Days` count from the first start of the server; the second is null when it has no end.</summary>
/// <param name="Data">What the client shows and reads; the server reads its fee.</param>
public sealed record GameEvent(
    string Id,
    int Type,
    string Title,
    IReadOnlyList<string> Description,
    EventDoor Eligibility,
    string TournamentId,
    JsonElement Data,
    IReadOnlyList<int?> Days)
{
    /// <summary>What the first win in it pays.</summary>
    public IReadOnlyList<Price> Prizes => Data.TryGetProperty("rew", out var prizes) ? GameContent.As<List<Price>>(prizes, Id) : [];

    public Price? Fee => Data.TryGetProperty("fee", out var fee) ? GameContent.As<Price>(fee, Id) : null;
}
