namespace Server;

/// <summary>A list to sign up on for an event.</summary>
public sealed record SignUpList(string Id, string Event, string Title, int Places);
