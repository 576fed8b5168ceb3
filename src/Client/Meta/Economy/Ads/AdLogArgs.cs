namespace Client;

/// <summary>One step of an advertisement, for the analytics.</summary>
public sealed record AdLogArgs(
    AdEventType adEventType, AdFormatType formatType, string placementId, string adProvider,
    string adProviderVersion, string error = "", string uiName = "", string uiLocation = "");
