namespace Client;

/// <summary>Finds the realtime server to play on.</summary>
public interface IGameServerService
{
    Task<VLAPIResponse<GameServerInfo>> GetGameServerDetails(GameServerRequestArgs args);
}
