using System.Text.Json;

namespace Server;

/// <summary>Messages that reach every player, what a friend's poke says, and the announcements of the home screen.</summary>
[Table("inbox")]
public sealed record InboxRules(IReadOnlyList<InboxMessage> Messages, IReadOnlyList<JsonElement> Announcements, InboxMessage Poke);
