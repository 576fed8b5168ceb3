namespace Client;

/// <summary>A service client that uses the player service's connection.</summary>
public interface IPlayerService
{
    void Init(VLPlayerClient playerClient, Action<VLPlayerGame> onPlayerGameUpdate);
}
