using Api;

namespace Client;

/// <summary>The pods that came for sold pets.</summary>
public readonly record struct PodRewardInfo(PodData podData, int quantity, SoldItem? item);
