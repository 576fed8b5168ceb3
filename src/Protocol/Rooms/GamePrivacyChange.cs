namespace Protocol.Rooms;

/// <summary>For analytics: whether the players of a private lobby have moved on to a public room or an event.</summary>
public enum GamePrivacyChange
{
    Default,
    Switched,
}
