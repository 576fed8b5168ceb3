namespace Tarsel.Analytics;

/// <summary>
/// Room ids of the hiding places, how often the player hid in each or searched it,
/// and how many players were found there. The first two are lists joined by "_".
/// </summary>
public sealed record HideStateDetails(string hideSpotName, string hideCount, int numImposterKills);
