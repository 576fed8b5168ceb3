namespace Client;

/// <summary>Asks for the deletion of an account and follows it.</summary>
public interface IPlayerDeleteService
{
    Task<VLAPIResponse<PlayerDeleteResponse>> GetPlayerDeleteRequest(string playerId);
    Task<VLAPIResponse<PlayerDeleteResponse>> CreatePlayerDeleteRequest(string playerId);

    /// <summary>The player stays.</summary>
    Task<VLAPIResponse<bool>> KeepPlayer(string playerId);
}
