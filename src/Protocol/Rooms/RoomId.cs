using System.Diagnostics.CodeAnalysis;

namespace Protocol.Rooms;

/// <summary>
/// Id of a player or another actor within a room. For players, it is the account id in a classic room and the short id in an actor-component room. It
/// converts to a string, but comparing it with a string does not compile, since the string may contain an id of the other kind.
/// </summary>
public sealed record RoomId(string Text)
{
    const string kMixesIds = "Ask IsMe, or compare two ids of the room.";

    [return: NotNullIfNotNull(nameof(id))]
    public static implicit operator string?(RoomId? id) => id?.Text;

    [Obsolete(kMixesIds, error: true)]
    public static bool operator ==(RoomId? id, string? text) => id?.Text == text;

    [Obsolete(kMixesIds, error: true)]
    public static bool operator !=(RoomId? id, string? text) => id?.Text != text;

    [Obsolete(kMixesIds, error: true)]
    public static bool operator ==(string? text, RoomId? id) => id?.Text == text;

    [Obsolete(kMixesIds, error: true)]
    public static bool operator !=(string? text, RoomId? id) => id?.Text != text;

    public override string ToString() => Text;
}
