namespace Client;

/// <summary>Who wants a clip to be watched, and what for.</summary>
public sealed record WatchAdRequestArgs
{
    /// <summary>One of <see cref="AdPlacementIds"/>.</summary>
    public string placementId { get; init; } = "";

    /// <summary>The place by which the server knows what to pay; by itself that of the clip.</summary>
    public string escrowPlacementId { get; init; } = "";

    /// <summary>The reward that waits already, if there is one.</summary>
    public string escrowId { get; init; } = "";
    public string purpose { get; init; } = "";

    /// <summary>Else the caller claims it himself, when the player asks for it.</summary>
    public bool autoClaimReward { get; init; }
    public string uiName { get; init; } = "";
    public string uiLocation { get; init; } = "";
    public Action<AdWatchResponse>? callback { get; init; }
}
