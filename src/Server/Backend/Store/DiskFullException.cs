using Grpc.Core;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The store had no room for a change, and nothing of it was kept. A caller hears just that.</summary>
public sealed class DiskFullException(Exception cause) : RpcException(new Status(StatusCode.ResourceExhausted, "the server's disk is full", cause))
{
    const int kSqliteFull = 13, kSqliteNoRoomForIndex = 4874;
    const int kUnixFull = 28, kWindowsFull = unchecked((int)0x80070070);

    public override string Message => "The disk is full. Nothing that was saved is lost, and all goes on once there is room again.";

    /// <summary>Whatever failed, it failed because of that.</summary>
    public static bool IsBehind(Exception error) => error.GetBaseException() switch
    {
        SqliteException store => store.SqliteErrorCode == kSqliteFull || store.SqliteExtendedErrorCode == kSqliteNoRoomForIndex,
        IOException file => file.HResult is kUnixFull or kWindowsFull,
        _ => false,
    };
}
