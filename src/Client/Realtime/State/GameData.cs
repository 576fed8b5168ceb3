namespace Client;

/// <summary>All that the game knows about the room it is in, with the player's own record beside it.</summary>
public sealed class GameData : Protocol.Rooms.GameData
{
    public ProfileStats ProfileStats { get; set; }
}
