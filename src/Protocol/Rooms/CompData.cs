namespace Protocol.Rooms;

/// <summary>Data of a component.</summary>
public interface CompData
{
    KeyValues ToSFS();
}
