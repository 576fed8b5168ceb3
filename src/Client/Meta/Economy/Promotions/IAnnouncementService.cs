using Api;

namespace Client;

/// <summary>What should the player hear now?</summary>
public interface IAnnouncementService
{
    Task<VLAPIResponse<AnnouncementDetail>> FetchAnnouncement(string gameId, string playerId);
}
