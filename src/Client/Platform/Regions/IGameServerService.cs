namespace Client;

/// <summary>Knows which realtime server to play on.</summary>
public interface IGameServerService
{
    Task<VLAPIResponse<GameServerInfo>> GetGameServerDetails(GameServerRequestArgs args);
}
