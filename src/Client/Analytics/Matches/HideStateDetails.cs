namespace Tarsel.Analytics;

/// <summary>
/// Ids of the rooms with hiding places, how often the player hid or searched in each,
/// and how many hidden players the player has eliminated. The first two are lists joined by "_".
/// </summary>
public sealed record HideStateDetails(string hideSpotName, string hideCount, int numImposterKills);
