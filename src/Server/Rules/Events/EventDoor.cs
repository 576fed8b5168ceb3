namespace Server;

/// <summary>Who may take part: 0 everybody, 1 those on the sign-up list `Id`.</summary>
public sealed record EventDoor(int Type, string Id);
