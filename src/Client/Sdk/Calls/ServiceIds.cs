/*
 * Names service clients by constant strings that must stay distinct; the text may differ from the
 * member's name, as CreatorCodeId holds "Creator".
 */
namespace Client;

/// <summary>Keys under which the service clients are registered.</summary>
public static class ServiceIds
{
    public const string AnnouncementId = "Announcement";
    public const string SpinnerId = "Spinner";
    public const string OfferPackId = "OfferPack";
    public const string PlayerId = "Player";
    public const string CrateId = "Crate";
    public const string GameServerId = "GameServer";
    public const string CreatorCodeId = "Creator";
}
