using Api;

namespace Client;

/// <summary>Pods that the player got for sold pets.</summary>
public readonly record struct PodRewardInfo(PodData podData, int quantity, SoldItem? item);
