namespace Server;

/// <summary>One level of the season pass: its number, the points needed for it, and its rewards. Free ones are under "0", golden ones under "1".</summary>
public sealed record PassLevel(int Lv, int Sp, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);
