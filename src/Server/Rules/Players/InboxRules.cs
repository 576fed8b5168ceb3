using System.Text.Json;

namespace Server;

/// <summary>The messages that the game sends to players, the one about a poke, and the announcements on the home screen.</summary>
[Table("inbox")]
public sealed record InboxRules(IReadOnlyList<InboxMessage> Messages, IReadOnlyList<JsonElement> Announcements, InboxMessage Poke);
