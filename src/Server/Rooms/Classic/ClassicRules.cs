using Protocol.Rooms;

namespace Server.Rooms.Classic;

/// <summary>What only the server reads of the table of a classic mode.</summary>
/// <param name="Hz">Positions a second.</param>
/// <param name="Options">What a host may change in his private room; times are seconds.</param>
[Table("mystery")]
[Table("hide")]
[Table("cops")]
[Table("playground")]
[Table("island")]
public sealed record ClassicRules(int Hz, GameSettings Options);
