using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>The part of a classic mode's rules table that only the server reads.</summary>
/// <param name="Hz">Position updates per second.</param>
/// <param name="Options">The mode's own settings. Times are in seconds.</param>
[Table("mystery")]
[Table("hide")]
[Table("cops")]
[Table("playground")]
[Table("island")]
public sealed record ClassicRules(int Hz, GameSettings Options);
