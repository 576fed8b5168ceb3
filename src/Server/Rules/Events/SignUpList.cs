namespace Server;

/// <summary>A list to sign up on for an event.</summary>
/// <param name="ApproveAfter">Seconds between signing up and being let in.</param>
public sealed record SignUpList(string Id, string Event, string Title, int ApproveAfter, int Places);
