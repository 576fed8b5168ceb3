using Grpc.AspNetCore.Server;
using Grpc.Core;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Takes no more calls of a player than he reads answers: what lies here unread would fill the memory.</summary>
public sealed class AnswerDesk(Bills bills)
{
    /// <summary>Calls of one caller that are being answered, or whose answer he has yet to read.</summary>
    public const int MostOfOne = 8;

    /// <summary>
    /// Calls that one connection has open at a time, also while they wait here: each holds memory before anybody looks at it.
    /// A game keeps the others back until some have ended, and has one open all the time to hear news.
    /// </summary>
    public const int MostOfLine = MostOfOne + 2;

    /// <summary>While there are more calls than these, each caller has one after the other.</summary>
    const int kMany = 200;

    /// <summary>For one answer: the longest takes half of it on a line that loses every twentieth packet.</summary>
    static readonly TimeSpan sPatience = TimeSpan.FromSeconds(30);

    readonly Lock mGate = new();
    readonly Dictionary<Bill, Caller> mCallers = [];
    int mOpen;

    public async Task ServeAsync(HttpContext call, RequestDelegate next)
    {
        // a line that stays open has bounds of its own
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
            await call.Response.BodyWriter.FlushAsync().AsTask().WaitAsync(sPatience);
        }
        catch (InvalidOperationException)
        {
            // has ended already, because the caller gave up
        }
    }

    async Task EnterAsync(Bill payer, CancellationToken gaveUp)
    {
        var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (mGate)
        {
            if (!mCallers.TryGetValue(payer, out Caller? caller)) mCallers[payer] = caller = new Caller();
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
        while (caller.Waiting.Count > 0 && (caller.Open == 0 || (caller.Open < MostOfOne && mOpen < kMany)))
        {
            if (!caller.Waiting.Dequeue().TrySetResult()) continue;
            caller.Open++;
            mOpen++;
        }
    }

    sealed class Caller
    {
        public int Open { get; set; }
        public Queue<TaskCompletionSource> Waiting { get; } = new();
    }
}
