namespace Client;

/// <summary>How the clip is shown that moves a task on.</summary>
public sealed record AdTaskHandlerData(WatchAdRequestArgs watchRequestArgs) : PlayerTaskHandlerData;
