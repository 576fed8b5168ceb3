namespace Server;

/// <summary>One level: its first point and its rewards, "0" free and "1" golden.</summary>
public sealed record PassLevel(int Lv, int Sp, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);
