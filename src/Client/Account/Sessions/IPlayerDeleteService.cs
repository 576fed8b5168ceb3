namespace Client;

/// <summary>Requests the deletion of an account, checks its state and cancels it.</summary>
public interface IPlayerDeleteService
{
    Task<VLAPIResponse<PlayerDeleteResponse>> GetPlayerDeleteRequest(string playerId);
    Task<VLAPIResponse<PlayerDeleteResponse>> CreatePlayerDeleteRequest(string playerId);

    /// <summary>Cancels the deletion.</summary>
    Task<VLAPIResponse<bool>> KeepPlayer(string playerId);
}
