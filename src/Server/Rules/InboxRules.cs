using System.Text.Json;

namespace Server;

/// <summary>Messages that reach every player, and the announcements of the home screen.</summary>
public sealed record InboxRules(IReadOnlyList<InboxMessage> Messages, IReadOnlyList<JsonElement> Announcements);

/// <summary>One message; it comes after so many matches and may hold a reward.</summary>
/// <param name="Expires">Seconds until it disappears; 0 if it stays.</param>
public sealed record InboxMessage(string Id, int Type, string Title, string Body, string SenderName, int After, int Expires, JsonElement? Data, JsonElement? DeepLink)
{
    public IReadOnlyList<Goods> Reward { get; init; } = [];
}
