namespace Protocol.Rooms;

/// <summary>Whether starting a private lobby made it public.</summary>
public enum GamePrivacyChange
{
    Default,
    Switched,
}
