namespace Protocol.Rooms;

/// <summary>How the privacy of a lobby has changed, for analytics.</summary>
public enum GamePrivacyChange
{
    Default,
    Switched,
}
