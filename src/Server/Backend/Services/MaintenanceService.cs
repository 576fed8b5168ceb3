using Api;
using Grpc.Core;

namespace Server;

/// <summary>A local server is never closed for maintenance, and its clients are as new as itself.</summary>
public sealed class MaintenanceService(Calls calls) : Maintenance.MaintenanceBase
{
    public override Task<CheckScheduledMaintenanceReply> CheckScheduledMaintenance(CheckScheduledMaintenanceRequest request, ServerCallContext context) =>
        calls.OfAnyone(_ => new CheckScheduledMaintenanceReply());

    public override Task<FetchUpdateInfoReply> FetchUpdateInfo(FetchUpdateInfoRequest request, ServerCallContext context) =>
        calls.OfAnyone(_ => new FetchUpdateInfoReply());
}
