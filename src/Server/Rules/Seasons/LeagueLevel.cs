namespace Server;

/// <summary>One step of the trophy road: its number, its first and last trophy, and its rewards under "0", since all are free.</summary>
public sealed record LeagueLevel(int Lv, int Sp, int Ep, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);
