namespace Protocol.Rooms;

/// <summary>Data of a component in a room, which is sent as a key-value object.</summary>
public interface CompData
{
    KeyValues ToSFS();
}
