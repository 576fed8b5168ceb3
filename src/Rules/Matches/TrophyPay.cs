namespace Rules;

/// <summary>Trophies won or lost with each result, for players who own at least `From`.</summary>
public sealed record TrophyPay(int From, int Win, int Draw, int Loss);
