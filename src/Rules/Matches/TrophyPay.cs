namespace Rules;

/// <summary>Trophies for each result, for players from `From` trophies on.</summary>
public sealed record TrophyPay(int From, int Win, int Draw, int Loss);
