namespace Server;

/// <summary>One level of the season pass: its number, its first point and its rewards, "0" for free and "1" for golden ones.</summary>
public sealed record PassLevel(int Lv, int Sp, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);
