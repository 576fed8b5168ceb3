namespace Protocol.Rooms;

/// <summary>What a component of an actor carries.</summary>
public interface CompData
{
    KeyValues ToSFS();
}
