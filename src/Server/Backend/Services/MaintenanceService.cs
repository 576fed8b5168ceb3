using Api;
using Grpc.Core;

namespace Server;

/// <summary>Tells every client, signed in or not, about announced maintenance and updates.</summary>
public sealed class MaintenanceService(Calls calls, NoticeBoard board, ServerClock clock) : Maintenance.MaintenanceBase
{
    /// <summary>Key under which clients find the address of the update's web page.</summary>
    const string kPageKey = "url_and";

    public override Task<CheckScheduledMaintenanceReply> CheckScheduledMaintenance(CheckScheduledMaintenanceRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ =>
        {
            var reply = new CheckScheduledMaintenanceReply();
            if (board.Current.Maintenance is { } work && !IsOver(work))
                reply.Activities.Add(Describe(work));
            return reply;
        });

    public override Task<FetchUpdateInfoReply> FetchUpdateInfo(FetchUpdateInfoRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ =>
        {
            var reply = new FetchUpdateInfoReply();
            if (board.Current.Update is { } update)
                reply.Updates.Add(Describe(update));
            return reply;
        });

    // These calls are refused, since nobody may administer the server over the network.
    public override Task<ReloadCacheReply> ReloadCache(ReloadCacheRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => Calls.ReplyWith<ReloadCacheReply>(ErrorCode.MaintenanceReloadconfigFailed));

    public override Task<FixDataModelReply> FixDataModel(FixDataModelRequest request, ServerCallContext context) =>
        calls.OfAnyone(context, _ => Calls.ReplyWith<FixDataModelReply>(ErrorCode.ServiceUnavailable));

    /// <summary>Whether the announced end has passed. False if no end was announced.</summary>
    bool IsOver(MaintenanceNotice work) => work.Until <= clock.Now;

    static MaintenanceActivity Describe(MaintenanceNotice work) =>
        new() { GameId = PlayerMessages.kGameId, Message = work.Message, QuitGame = work.QuitGame, EndTime = work.Until?.ToUnixTimeSeconds() ?? 0 };

    static UpdateInfo Describe(UpdateNotice update)
    {
        var usualMessage = update.Forced ? "UPDATE_GAME" : "UPDATE_AVAILABLE";
        return new()
        {
            GameId = PlayerMessages.kGameId,
            MinVersion = update.MinVersion,
            Type = update.Forced ? UpdateType.Forced : UpdateType.Soft,
            Message = update.Message ?? usualMessage,
            DataAsJson = update.Url is null ? "" : Protocol.Json.Write(new Dictionary<string, object?> { [kPageKey] = update.Url }),
        };
    }
}
