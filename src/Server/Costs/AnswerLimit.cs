using Grpc.AspNetCore.Server;
using Grpc.Core;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>
/// Limits how many calls of one caller are answered at a time. Answers that the client hasn't read yet are included, since they would fill the memory.
/// </summary>
public sealed class AnswerLimit(Bills bills)
{
    /// <summary>Calls that one caller can have open at a time. A call is open until the client has read the answer.</summary>
    public const int MaxCallsPerCaller = 8;

    /// <summary>
    /// Calls that one connection can have open at a time: all that are answered at a time, the one for pushes, and one that waits here. Each takes memory,
    /// even before it is answered. Clients hold back further calls.
    /// </summary>
    public const int MaxCallsPerConnection = MaxCallsPerCaller + 2;

    /// <summary>Once this many calls are open in all, each caller gets only one answer at a time.</summary>
    const int kManyCalls = 200;

    /// <summary>Time for reading one answer. The longest one takes half of it on a connection that loses every twentieth packet.</summary>
    static readonly TimeSpan sReadTimeout = TimeSpan.FromSeconds(30);

    readonly Lock mGate = new();
    readonly Dictionary<Bill, Caller> mCallers = [];
    int mOpen;

    /// <summary>
    /// Answers a call as soon as its caller may have another one open, and waits until the client has read the answer. Aborts the call if that takes too long.
    /// </summary>
    public async Task ServeAsync(HttpContext call, RequestDelegate next)
    {
        // Calls that stay open, such as the one for pushes, have limits of their own.
        if (call.GetEndpoint()?.Metadata.GetMetadata<GrpcMethodMetadata>()?.Method.Type != MethodType.Unary)
        {
            await next(call);
            return;
        }
        Bill payer = bills.Of(call);
        await EnterAsync(payer, call.RequestAborted);
        try
        {
            await next(call);
            await WaitUntilRead(call);
        }
        catch (TimeoutException)
        {
            call.Abort();
        }
        finally
        {
            Leave(payer);
        }
    }

    static async Task WaitUntilRead(HttpContext call)
    {
        try
        {
            // Over HTTP/2, this only ends once the client has room for the rest of the answer.
            await call.Response.BodyWriter.FlushAsync().AsTask().WaitAsync(sReadTimeout);
        }
        catch (InvalidOperationException)
        {
            // The call has ended already, because the client has given up.
        }
    }

    async Task EnterAsync(Bill payer, CancellationToken gaveUp)
    {
        var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (mGate)
        {
            if (!mCallers.TryGetValue(payer, out Caller? caller))
            {
                caller = new Caller();
                mCallers[payer] = caller;
            }
            caller.Waiting.Enqueue(turn);
            LetIn(caller);
        }
        await using (gaveUp.Register(() => turn.TrySetCanceled(gaveUp))) await turn.Task;
    }

    void Leave(Bill payer)
    {
        lock (mGate)
        {
            Caller caller = mCallers[payer];
            caller.Open--;
            mOpen--;
            LetIn(caller);
            if (caller.Open == 0) mCallers.Remove(payer);
        }
    }

    void LetIn(Caller caller)
    {
        while (caller.Waiting.Count > 0 && HasFreePlace(caller))
        {
            TaskCompletionSource turn = caller.Waiting.Dequeue();
            // Fails if the client has given up in the meantime.
            bool isLetIn = turn.TrySetResult();
            if (!isLetIn) continue;
            caller.Open++;
            mOpen++;
        }
    }

    /// <summary>Whether another call of this caller may be answered. The first one always may.</summary>
    bool HasFreePlace(Caller caller) => caller.Open == 0 || (caller.Open < MaxCallsPerCaller && mOpen < kManyCalls);

    sealed class Caller
    {
        public int Open { get; set; }
        public Queue<TaskCompletionSource> Waiting { get; } = new();
    }
}
