namespace Protocol.Rooms;

/// <summary>What lies on the island to be collected.</summary>
public enum MapItemType : byte
{
    NONE,
    MARBLE,
    COOKIE,
}
