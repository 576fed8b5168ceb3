using Api;
using Grpc.Core;
using Protocol;

namespace Client;

/// <summary>Asks the server whether there is an update and whether maintenance is announced.</summary>
public sealed class VLStatusService(ChannelBase channel) : GRPCClientBase, IVLStatusService
{
    readonly Maintenance.MaintenanceClient _client = new(channel);

    public VLVersion CurrentVersion { get; } = new(TarselBuildInfo.CurrentVersionStr);

    public async Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId, string currentVersion)
    {
        var response = await Send(_client.FetchUpdateInfoAsync, new FetchUpdateInfoRequest { PlayerId = playerId }, reply => reply.Updates);
        if (!response.IsSuccess)
            return null;
        var found = response.Response!.FirstOrDefault(update => update.GameId == gameId && update.Device == deviceType);
        var current = new VLVersion(currentVersion);
        if (found is null || current.CompareTo(new VLVersion(found.MinVersion)) >= 0)
            return null;
        var update = new VLUpdateInfo(found);
        var stable = Json.ReadObject(update.dataAsJson)?.GetValueOrDefault("stable") as string;
        // The server may name a stable version apart from the minimum. Older versions must be updated, even if the update is offered as optional.
        var hasStableVersion = !string.IsNullOrEmpty(stable) && stable != update.minVersion;
        if (hasStableVersion && current.CompareTo(stable!) < 0)
            update.SetUpdateType(VLUpdateType.FORCED);
        return update;
    }

    public Task<VLUpdateInfo?> CheckUpdate(string gameId, string playerId) => CheckUpdate(gameId, playerId, TarselBuildInfo.CurrentVersionStr);

    public async Task<List<VLMaintenanceInfo>?> CheckMaintenance(string playerId)
    {
        var response = await Send(_client.CheckScheduledMaintenanceAsync,
            new CheckScheduledMaintenanceRequest { PlayerId = playerId }, reply => reply.Activities);
        if (response.Response is not { } activities)
            return null;
        // Null only means that the server hasn't answered. If it has refused the request, the list is empty.
        return response.IsSuccess ? [.. activities.Select(activity => new VLMaintenanceInfo(activity))] : [];
    }

    public async Task<VLMaintenanceInfo?> CheckMaintenance(string gameId, string playerId) =>
        (await CheckMaintenance(playerId))?.Find(activity => activity.gameId == gameId);
}
