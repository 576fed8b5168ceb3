using System.Diagnostics.CodeAnalysis;

namespace Protocol.Rooms;

/// <summary>
/// How a room names who is in it: by his account in a classic room, by his short id in one of actors.
/// It passes wherever text does, but comparing it with text, which may be an account's id, does not compile.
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
