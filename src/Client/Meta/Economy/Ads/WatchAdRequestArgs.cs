namespace Client;

/// <summary>Request to show an ad: the placement, the reward and the caller.</summary>
public sealed record WatchAdRequestArgs
{
    /// <summary>Id of the place in the game that offers the ad, for example from <see cref="AdPlacementIds"/>.</summary>
    public string placementId { get; init; } = "";

    /// <summary>Placement for which the server pays, if it isn't <see cref="placementId"/>.</summary>
    public string escrowPlacementId { get; init; } = "";

    /// <summary>Id of a reward that the server already holds; empty if there is none.</summary>
    public string escrowId { get; init; } = "";
    public string purpose { get; init; } = "";

    /// <summary>True if the reward is claimed right after the ad. Otherwise the caller has to claim it.</summary>
    public bool autoClaimReward { get; init; }
    public string uiName { get; init; } = "";
    public string uiLocation { get; init; } = "";
    public Action<AdWatchResponse>? callback { get; init; }
}
