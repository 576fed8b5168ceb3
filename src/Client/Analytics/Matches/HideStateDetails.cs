namespace Tarsel.Analytics;

/// <summary>Where and how often the player hid, in the order of the rooms, and whom he found in such places.</summary>
public sealed record HideStateDetails(string hideSpotName, string hideCount, int numImposterKills);
