namespace Protocol.Rooms;

/// <summary>Types of items that players collect on the island.</summary>
public enum MapItemType : byte
{
    NONE,
    MARBLE,
    COOKIE,
}
