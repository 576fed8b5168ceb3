/*
 * Fetches an announcement over gRPC and unwraps it from the reply. InitChannel must come before
 * the first fetch, since it puts a client with a real channel in place of the initial one.
 */
using Api;
using Grpc.Core;

namespace Client;

/// <summary>Calls the server's announcement service.</summary>
public sealed class AnnounceService : GRPCClientBase, IAnnouncementService, ISDKService
{
    Announcement.AnnouncementClient client = new(NoChannel.Instance);

    public override string ClientId => ServiceIds.AnnouncementId;

    public void InitChannel(ChannelBase channel, Action<VLPlayerGame> onPlayerGameUpdate) => client = new Announcement.AnnouncementClient(channel);

    /// <summary>
    /// The invariant culture keeps the version's format the same whatever the language of the
    /// device.
    /// </summary>
    public Task<VLAPIResponse<AnnouncementDetail>> FetchAnnouncement(string gameId, string playerId) => Send(client.FetchAnnouncementAsync,
        new FetchAnnouncementRequest
        {
            PlayerId = playerId,
            GameId = gameId,
            Device = deviceType,
            Version = TarselBuildInfo.CurrentVersion.ToString(System.Globalization.CultureInfo.InvariantCulture),
        },
        reply => reply.Announcement);
}
