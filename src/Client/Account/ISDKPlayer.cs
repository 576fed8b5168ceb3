namespace Client;

/// <summary>The signed-in player; all is null before he is.</summary>
public interface ISDKPlayer
{
    VLPlayerProfile? Profile { get; }
    VLPlayerGame? Game { get; }
    IPlayerItemInventory? ItemInventory { get; }
}
