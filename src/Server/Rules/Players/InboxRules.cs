using System.Text.Json;

namespace Server;

/// <summary>The messages that every player gets, the one about a poke, and the announcements on the home screen.</summary>
[Table("inbox")]
public sealed record InboxRules(IReadOnlyList<InboxMessage> Messages, IReadOnlyList<JsonElement> Announcements, InboxMessage Poke);
