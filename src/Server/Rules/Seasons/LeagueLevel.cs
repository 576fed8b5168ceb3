namespace Server;

/// <summary>
/// One step of the trophy road: its number, the numbers of trophies with which it begins and ends, and its rewards. All rewards are free, and listed under the
/// key "0".
/// </summary>
public sealed record LeagueLevel(int Lv, int Sp, int Ep, IReadOnlyDictionary<string, IReadOnlyList<Goods>> Rwd);
