using System.Diagnostics;
using Api;
using Google.Protobuf;
using Grpc.Core;
using Protocol;
using Status = Api.Status;

namespace Client;

/// <summary>Base class for clients of the backend services. Every call ends with exactly one response, on the main thread.</summary>
public abstract class GRPCClientBase
{
    protected delegate AsyncUnaryCall<TReply> Call<TRequest, TReply>(TRequest request, Metadata? headers, DateTime? deadline, CancellationToken stop);

    /// <summary>Error code of a call that ended after another player had signed in. Nobody waits for its result, so it must not be repeated.</summary>
    internal const ErrorCode kTooLate = ErrorCode.MissingData;

    /// <summary>Platform that is named in requests. The protocol only knows phones, so a computer counts as an Android phone.</summary>
    protected readonly DeviceType deviceType = DeviceType.Android;

    public virtual string ClientId { get; protected set; } = "";

    public static ErrorCode GetErrorCodeForRpcException(RpcException rpcException) =>
        rpcException.StatusCode == StatusCode.Unauthenticated ? ErrorCode.PlayerValidatesessionInvalidToken : ErrorCode.UnknownError;

    /// <summary>Requests a new session if the server doesn't accept the current one, or if the call was cancelled.</summary>
    public static void TriggerRpcFailedEvent(RpcException rpcException)
    {
        if (rpcException.StatusCode is StatusCode.Unauthenticated or StatusCode.Cancelled)
            Safely.Call(GameActionManager.SDKActions.OnSessionAuthenticateFailed);
    }

    /// <summary>Makes a call and converts its reply. If the call fails, the response contains <paramref name="ifFailed"/>.</summary>
    protected static async Task<VLAPIResponse<T>> Send<TRequest, TReply, T>(
        Call<TRequest, TReply> call, TRequest request, Func<TReply, T?> read, T? ifFailed = default, CancellationToken stop = default)
        where TReply : class, IMessage
    {
        var (reply, code) = await Ask(call, request, VLPlayerClient.GetHeaderMetaData(), stop);
        if (reply is null)
            return Failure(code, ifFailed);
        try
        {
            return new VLAPIResponse<T>(StatusOf(reply), read(reply));
        }
        catch (Exception error)
        {
            // The caller must get a response, whatever the server has sent.
            Log.Write($"{typeof(TReply).Name} cannot be read: {error}");
            return Failure(ErrorCode.UnknownError, ifFailed);
        }
    }

    /// <summary>Makes a call. Returns the reply, or null with an error code. A reply that comes after another player has signed in is dropped.</summary>
    protected static async Task<(TReply? Reply, ErrorCode Code)> Ask<TRequest, TReply>(
        Call<TRequest, TReply> call, TRequest request, Metadata? headers, CancellationToken stop = default)
        where TReply : class, IMessage
    {
        string player = VLSDKManager.PlayerId;
        await PendingCalls.Begin();
        var stopWatch = StartGRPCStopWatch();
        LogGRPCStart(typeof(TRequest).Name);
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(stop);
        timeout.CancelAfter(VLConstants.RPC_TIMEOUT);
        try
        {
            var reply = await call(request, headers, deadline: null, timeout.Token);
            ServerContact.Answered();
            return IsLate() ? (null, kTooLate) : (reply, ErrorCode.Success);
        }
        catch (RpcException error)
        {
            // A call that was cancelled, or that was made for another player, says nothing about the session.
            if (IsLate())
                return (null, kTooLate);
            if (timeout.IsCancellationRequested)
                return (null, ErrorCode.UnknownError);
            Log.Write($"{typeof(TRequest).Name} failed: {error.Status.StatusCode}, {error.Status.DebugException?.Message ?? error.Status.Detail}");
            if (IsConnectionBroken(error) || ServerTrust.Refusal is not null)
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
            PendingCalls.End();
        }

        // A call that was made before anybody had signed in is never late.
        bool IsLate() => player != "" && player != VLSDKManager.PlayerId;
    }

    /// <summary>
    /// Whether the connection is broken. The status code shows a closed connection. If the server has gone silent, only the client's exception shows it.
    /// </summary>
    static bool IsConnectionBroken(RpcException error) =>
        error.StatusCode == StatusCode.Unavailable || error.Status.DebugException is HttpRequestException or IOException or OperationCanceledException;

    protected static Stopwatch StartGRPCStopWatch(Action<Stopwatch>? callback = null)
    {
        var stopWatch = Stopwatch.StartNew();
        callback?.Invoke(stopWatch);
        return stopWatch;
    }

    /// <summary>Writes to the log at level <see cref="DebugLogLevel.All"/> only, to help find slow calls.</summary>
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

    /// <summary>Status of a reply. A reply without one counts as a failure.</summary>
    protected static Status StatusOf(IMessage reply) =>
        Replies.StatusOf(reply) ?? new Status { Code = ErrorCode.UnknownError, Message = ErrorMessages.GENERIC_ERROR_MESSAGE };

    protected static bool IsDone(Status? status) => status is { Code: ErrorCode.Success };
}
