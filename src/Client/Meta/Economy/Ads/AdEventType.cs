namespace Client;

/// <summary>What happened to an advertisement.</summary>
public enum AdEventType { Request, Ready, Show, Skipped, Completed }
