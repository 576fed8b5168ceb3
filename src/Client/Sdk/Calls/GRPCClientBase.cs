using System.Diagnostics;
using Api;
using Google.Protobuf;
using Grpc.Core;
using Protocol;
using Status = Api.Status;

namespace Client;

/// <summary>Base of every client of a backend service. However a call ends, it ends as one response on the main thread.</summary>
public abstract class GRPCClientBase
{
    protected delegate AsyncUnaryCall<TReply> Call<TRequest, TReply>(TRequest request, Metadata? headers, DateTime? deadline, CancellationToken stop);

    /// <summary>The answer, or the lack of one, was for the player before: nobody waits for it, and nothing is to be asked again.</summary>
    internal const ErrorCode kTooLate = ErrorCode.MissingData;

    protected readonly DeviceType deviceType = DeviceType.Android;

    public virtual string ClientId { get; protected set; } = "";

    public static ErrorCode GetErrorCodeForRpcException(RpcException rpcException) =>
        rpcException.StatusCode == StatusCode.Unauthenticated ? ErrorCode.PlayerValidatesessionInvalidToken : ErrorCode.UnknownError;

    public static void TriggerRpcFailedEvent(RpcException rpcException)
    {
        if (rpcException.StatusCode is StatusCode.Unauthenticated or StatusCode.Cancelled)
            Safely.Call(GameActionManager.SDKActions.OnSessionAuthenticateFailed);
    }

    /// <summary>Sends a call and reads its reply; a failure brings <paramref name="failed"/>.</summary>
    protected static async Task<VLAPIResponse<T>> Send<TRequest, TReply, T>(
        Call<TRequest, TReply> call, TRequest request, Func<TReply, T?> read, T? failed = default, CancellationToken stop = default)
        where TReply : class, IMessage
    {
        var (reply, code) = await Ask(call, request, VLPlayerClient.GetHeaderMetaData(), stop);
        if (reply is null)
            return Failure(code, failed);
        try
        {
            return new VLAPIResponse<T>(StatusOf(reply), read(reply));
        }
        catch (Exception error)
        {
            // Whatever a server sends, the caller must not be left waiting.
            Log.Write($"{typeof(TReply).Name} cannot be read: {error}");
            return Failure(ErrorCode.UnknownError, failed);
        }
    }

    /// <summary>The reply, or the code of what went wrong on the way. What comes after a change of accounts was for the player before.</summary>
    protected static async Task<(TReply? Reply, ErrorCode Code)> Ask<TRequest, TReply>(
        Call<TRequest, TReply> call, TRequest request, Metadata? headers, CancellationToken stop = default)
        where TReply : class, IMessage
    {
        string player = VLSDKManager.PlayerId;
        await CallsUnderWay.Begin();
        var stopWatch = StartGRPCStopWatch();
        LogGRPCStart(typeof(TRequest).Name);
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(stop);
        patience.CancelAfter(VLConstants.RPC_TIMEOUT);
        try
        {
            var reply = await call(request, headers, null, patience.Token);
            ServerContact.Answered();
            return IsLate() ? (null, kTooLate) : (reply, ErrorCode.Success);
        }
        catch (RpcException error)
        {
            // A call that we gave up ourselves, or that was another player's, says nothing about the session.
            if (IsLate())
                return (null, kTooLate);
            if (patience.IsCancellationRequested)
                return (null, ErrorCode.UnknownError);
            Log.Write($"{typeof(TRequest).Name} failed: {error.Status.StatusCode}, {error.Status.DebugException?.Message ?? error.Status.Detail}");
            if (IsLineBroken(error) || ServerTrust.Refusal is not null)
                ServerContact.Lost();
            TriggerRpcFailedEvent(error);
            return (null, GetErrorCodeForRpcException(error));
        }
        catch (OperationCanceledException)
        {
            return (null, IsLate() ? kTooLate : ErrorCode.UnknownError);
        }
        finally
        {
            LogGRPCEnd(stopWatch, typeof(TRequest).Name);
            CallsUnderWay.End();
        }

        bool IsLate() => player != "" && player != VLSDKManager.PlayerId;
    }

    /// <summary>A line that went silent ends in other codes than one that was closed, but always in a fault of our own side.</summary>
    static bool IsLineBroken(RpcException error) =>
        error.StatusCode == StatusCode.Unavailable || error.Status.DebugException is HttpRequestException or IOException or OperationCanceledException;

    protected static Stopwatch StartGRPCStopWatch(Action<Stopwatch>? callback = null)
    {
        var stopWatch = Stopwatch.StartNew();
        callback?.Invoke(stopWatch);
        return stopWatch;
    }

    /// <summary>Written only at the level that tells everything, for a developer who looks for a slow call.</summary>
    protected static void LogGRPCStart(string message, DebugLogLevel priorityLevel = DebugLogLevel.All) =>
        DebugLogger.Log($"GRPC Call Start: {message} : Thread Id: {Environment.CurrentManagedThreadId}", (int)priorityLevel);

    protected static void LogGRPCEnd(Stopwatch stopWatch, string message, DebugLogLevel priorityLevel = DebugLogLevel.All)
    {
        stopWatch.Stop();
        var duration = $"Elapsed time: {stopWatch.ElapsedMilliseconds} ms";
        DebugLogger.Log($"GRPC Call End: {message} : {duration}: Thread Id: {Environment.CurrentManagedThreadId}", (int)priorityLevel);
    }

    protected static VLAPIResponse<T> Failure<T>(ErrorCode code, T? response = default) =>
        new(code, ErrorMessages.GENERIC_ERROR_MESSAGE, response);

    /// <summary>A reply without an outcome counts as a failure.</summary>
    protected static Status StatusOf(IMessage reply) =>
        Replies.StatusOf(reply) ?? new Status { Code = ErrorCode.UnknownError, Message = ErrorMessages.GENERIC_ERROR_MESSAGE };

    protected static bool IsDone(Status? status) => status is { Code: ErrorCode.Success };
}
