using Api;

namespace Client;

/// <summary>Fetches the current announcement for a player.</summary>
public interface IAnnouncementService
{
    Task<VLAPIResponse<AnnouncementDetail>> FetchAnnouncement(string gameId, string playerId);
}
