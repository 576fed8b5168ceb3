using System.Text.Json;

namespace Server;

/// <summary>A message in the inbox, which may contain a reward.</summary>
/// <param name="After">Number of matches after which the message comes; null if it comes for another reason.</param>
/// <param name="Expires">Seconds until the message disappears; 0 if it stays.</param>
public sealed record InboxMessage(string Id, int Type, string Title, string Body, string SenderName, int? After = null, int Expires = 0,
    JsonElement? Data = null, JsonElement? DeepLink = null)
{
    public IReadOnlyList<Goods> Reward { get; init; } = [];
}
