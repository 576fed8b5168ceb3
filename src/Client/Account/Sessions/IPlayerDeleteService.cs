namespace Client;

/// <summary>Asks for the deletion of an account and follows it.</summary>
public interface IPlayerDeleteService
{
    Task<VLAPIResponse<PlayerDeleteResponse>> GetPlayerDeleteRequest(string playerId);
    Task<VLAPIResponse<PlayerDeleteResponse>> CreatePlayerDeleteRequest(string playerId);
}
