namespace Client;

/// <summary>Marks the way into a room of the mansion or the prison. It does nothing by itself.</summary>
public sealed class RoomEntryScript : Component
{
    /// <summary>Number of the room on its map.</summary>
    [Field] public int roomID;
}
