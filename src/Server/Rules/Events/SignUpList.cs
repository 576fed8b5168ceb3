/*
 * A sign-up list for an event, which an `EventDoor` of type 1 names by `Id`.
 */
namespace Server;

public sealed record SignUpList(string Id, string Event, string Title, int Places);
