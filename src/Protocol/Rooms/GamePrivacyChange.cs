namespace Protocol.Rooms;

/// <summary>For analytics: whether pressing START has moved a private lobby to a public room or an event.</summary>
public enum GamePrivacyChange
{
    Default,
    Switched,
}
