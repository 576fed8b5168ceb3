namespace Server;

/// <summary>Who may take part in an event. With type 0 it is everybody, with type 1 only players on the sign-up list `Id`.</summary>
public sealed record EventDoor(int Type, string Id);
