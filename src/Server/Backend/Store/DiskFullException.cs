using Grpc.Core;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Thrown when the disk has no space for a change. Nothing of the change is saved, and the client whose call caused it gets this error as the answer.
/// </summary>
public sealed class DiskFullException(Exception cause) : RpcException(new Status(StatusCode.ResourceExhausted, "the server's disk is full", cause))
{
    const int kSqliteFull = 13, kSqliteNoSpaceForIndex = 4874;
    const int kUnixFull = 28, kWindowsFull = unchecked((int)0x80070070);

    public override string Message => "The disk is full. Nothing that was saved is lost, and all goes on once there is room again.";

    /// <summary>Whether a full disk is the cause of an error.</summary>
    public static bool IsBehind(Exception error) => error.GetBaseException() switch
    {
        SqliteException store => store.SqliteErrorCode == kSqliteFull || store.SqliteExtendedErrorCode == kSqliteNoSpaceForIndex,
        IOException file => file.HResult is kUnixFull or kWindowsFull,
        _ => false,
    };
}
