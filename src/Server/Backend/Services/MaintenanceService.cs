using Api;
using Grpc.Core;

namespace Server;

/// <summary>Tells every client, signed in or not, about announced maintenance and updates.</summary>
public sealed class MaintenanceService(Calls calls, NoticeBoard board, ServerClock clock) : Maintenance.MaintenanceBase
{
    public override Task<CheckScheduledMaintenanceReply> CheckScheduledMaintenance(CheckScheduledMaintenanceRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => board.Current.Maintenance is { } work && !(work.Until <= clock.Now)
            ? new CheckScheduledMaintenanceReply { Activities = { Describe(work) } }
            : new CheckScheduledMaintenanceReply());

    public override Task<FetchUpdateInfoReply> FetchUpdateInfo(FetchUpdateInfoRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => board.Current.Update is { } update
            ? new FetchUpdateInfoReply { Updates = { Describe(update) } }
            : new FetchUpdateInfoReply());

    // These calls are refused, since nobody may administer the server over the network.
    public override Task<ReloadCacheReply> ReloadCache(ReloadCacheRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => Calls.Refuse<ReloadCacheReply>(ErrorCode.MaintenanceReloadconfigFailed));

    public override Task<FixDataModelReply> FixDataModel(FixDataModelRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => Calls.Refuse<FixDataModelReply>(ErrorCode.ServiceUnavailable));

    static MaintenanceActivity Describe(MaintenanceNotice work) =>
        new() { GameId = PlayerMessages.kGameId, Message = work.Message, QuitGame = work.QuitGame, EndTime = work.Until?.ToUnixTimeSeconds() ?? 0 };

    static UpdateInfo Describe(UpdateNotice update) => new()
    {
        GameId = PlayerMessages.kGameId,
        MinVersion = update.MinVersion,
        Type = update.Forced ? UpdateType.Forced : UpdateType.Soft,
        Message = update.Message ?? (update.Forced ? "UPDATE_GAME" : "UPDATE_AVAILABLE"),
        DataAsJson = update.Url is null ? "" : Protocol.Json.Write(new Dictionary<string, object?> { ["url_and"] = update.Url }),
    };
}
