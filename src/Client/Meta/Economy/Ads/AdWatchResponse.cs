using Api;

namespace Client;

/// <summary>How a clip ended, and what it has paid.</summary>
public sealed record AdWatchResponse(AdStatus adStatus, string placementId, IReadOnlyList<Reward>? rewards = null);
