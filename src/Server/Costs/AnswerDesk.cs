using Grpc.AspNetCore.Server;
using Grpc.Core;
using Microsoft.AspNetCore.Http;

namespace Server;

/// <summary>Takes no more calls of a player than he reads answers: what lies here unread would fill the memory.</summary>
public sealed class AnswerDesk(Bills bills)
{
    /// <summary>Whoever has read nothing for so long doesn't want it any more.</summary>
    static readonly TimeSpan sPatience = TimeSpan.FromSeconds(5);

    public async Task ServeAsync(HttpContext call, RequestDelegate next)
    {
        // a line that stays open has bounds of its own
        if (call.GetEndpoint()?.Metadata.GetMetadata<GrpcMethodMetadata>()?.Method.Type != MethodType.Unary)
        {
            await next(call);
            return;
        }
        var unread = bills.Of(call).Unread;
        await unread.WaitAsync(call.RequestAborted);
        try
        {
            await next(call);
            await call.Response.BodyWriter.FlushAsync().AsTask().WaitAsync(sPatience);
        }
        catch (TimeoutException)
        {
            call.Abort();
        }
        finally
        {
            unread.Release();
        }
    }
}
