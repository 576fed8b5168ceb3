namespace Client;

/// <summary>The signed-in player. Everything is null until a player has signed in.</summary>
public interface ISDKPlayer
{
    VLPlayerProfile? Profile { get; }
    VLPlayerGame? Game { get; }
    IPlayerItemInventory? ItemInventory { get; }
}
