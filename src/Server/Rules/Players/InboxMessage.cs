using System.Text.Json;

namespace Server;

/// <summary>One message; it comes after so many matches and may hold a reward.</summary>
/// <param name="After">Null if it comes for another reason.</param>
/// <param name="Expires">Seconds until it disappears; 0 if it stays.</param>
public sealed record InboxMessage(string Id, int Type, string Title, string Body, string SenderName, int? After = null, int Expires = 0,
    JsonElement? Data = null, JsonElement? DeepLink = null)
{
    public IReadOnlyList<Goods> Reward { get; init; } = [];
}
