using Grpc.AspNetCore.Server;
using Grpc.Core;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Takes no more calls of a player than he reads answers: what lies here unread would fill the memory.</summary>
public sealed class AnswerDesk(Bills bills)
{
    /// <summary>For one answer: the longest takes half of it on a line that loses every twentieth packet.</summary>
    static readonly TimeSpan sPatience = TimeSpan.FromSeconds(30);

    /// <summary>While more answers than these lie here, each player may take his time with only one.</summary>
    const int kMany = 200;
    static readonly TimeSpan sHaste = TimeSpan.FromSeconds(0.5);

    int mUnread;

    public async Task ServeAsync(HttpContext call, RequestDelegate next)
    {
        // a line that stays open has bounds of its own
        if (call.GetEndpoint()?.Metadata.GetMetadata<GrpcMethodMetadata>()?.Method.Type != MethodType.Unary)
        {
            await next(call);
            return;
        }
        SemaphoreSlim places = bills.Of(call).Unread;
        await places.WaitAsync(call.RequestAborted);
        try
        {
            await next(call);
            await WaitUntilRead(call, places);
        }
        catch (TimeoutException)
        {
            call.Abort();
        }
        finally
        {
            places.Release();
        }
    }

    async Task WaitUntilRead(HttpContext call, SemaphoreSlim places)
    {
        bool isInHaste = Interlocked.Increment(ref mUnread) > kMany && places.CurrentCount < Bill.MostUnread - 1;
        try
        {
            await call.Response.BodyWriter.FlushAsync().AsTask().WaitAsync(isInHaste ? sHaste : sPatience);
        }
        catch (InvalidOperationException)
        {
            // has ended already, because the caller gave up
        }
        finally
        {
            Interlocked.Decrement(ref mUnread);
        }
    }
}
