namespace Client;

/// <summary>The ad to show for one step of a task.</summary>
public sealed record AdTaskHandlerData(WatchAdRequestArgs watchRequestArgs) : PlayerTaskHandlerData;
