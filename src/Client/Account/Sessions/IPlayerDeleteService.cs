namespace Client;

/// <summary>Requests, checks and cancels the deletion of the player's account.</summary>
public interface IPlayerDeleteService
{
    Task<VLAPIResponse<PlayerDeleteResponse>> GetPlayerDeleteRequest(string playerId);
    Task<VLAPIResponse<PlayerDeleteResponse>> CreatePlayerDeleteRequest(string playerId);

    /// <summary>Cancels the deletion.</summary>
    Task<VLAPIResponse<bool>> KeepPlayer(string playerId);
}
