using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Grpc.Core;
using Grpc.Core.Interceptors;

namespace Server;

/// <summary>
/// Refuses calls that the game never sends, such as ones with very long texts or lists. These might be stored, and would then be read with the account
/// each time. Also adds the size of each call to the caller's <see cref="Bill"/>, so that players who send too much have to wait.
/// </summary>
public sealed class CallLimits(Bills bills) : Interceptor
{
    /// <summary>Greatest size of a call, in bytes. The largest call stores a document of the client, whose characters may take three bytes each.</summary>
    public const int LargestCall = 384 * 1024;

    /// <summary>Greatest number of entries in a list. The longest one holds all items of a player.</summary>
    const int kLongestList = 2000;

    public override Task<TResponse> UnaryServerHandler<TRequest,
        TResponse>(TRequest request, ServerCallContext context, UnaryServerMethod<TRequest, TResponse> continuation)
    {
        if (request is not IMessage message) return continuation(request, context);
        bills.Of(context.GetHttpContext()).AddMessage(message.CalculateSize());
        if (!Fits(message))
            throw new RpcException(new Status(StatusCode.InvalidArgument, "a text or a list is too long, or holds what no game writes"));
        return continuation(request, context);
    }

    /// <summary>Characters that a text may have: few in names and ids, many in fields that hold a whole document.</summary>
    static int MaxLength(string field) => field switch
    {
        "clientDataAsJson" => 100_000,
        "dataAsJson" or "eventAsJson" or "stringValue" or "receipt" or "message" or "proof" or "authToken" or "address" => 20_000,
        _ => 500,
    };

    static bool Fits(IMessage message) => message.Descriptor.Fields.InDeclarationOrder().All(field => Fits(field, field.Accessor.GetValue(message)));

    static bool Fits(FieldDescriptor field, object? value) => value switch
    {
        // SQLite ends a text at its first zero character.
        string text => text.Length <= MaxLength(field.JsonName) && !text.Contains('\0'),
        float number => float.IsFinite(number),
        double number => double.IsFinite(number),
        IMessage message => Fits(message),
        IDictionary map => map.Count <= kLongestList && map.Keys.Cast<object?>().Concat(map.Values.Cast<object?>()).All(part => Fits(field, part)),
        IList list => list.Count <= kLongestList && list.Cast<object?>().All(part => Fits(field, part)),
        _ => true,
    };
}
