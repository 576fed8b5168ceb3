using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Grpc.Core;
using Grpc.Core.Interceptors;

namespace Server;

/// <summary>
/// Puts what a call holds on its caller's bill, and refuses more than any holds that the game makes: it may be stored, and is then read with every account.
/// </summary>
public sealed class CallLimits(Bills bills) : Interceptor
{
    /// <summary>The largest call writes the document that a client keeps here, whose letters may take three bytes each.</summary>
    public const int LargestCall = 384 * 1024;

    /// <summary>The longest list holds all that a player owns.</summary>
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

    /// <summary>Letters in names and ids, and in what holds a whole document.</summary>
    static int LongestText(string field) => field switch
    {
        "clientDataAsJson" => 100_000,
        "dataAsJson" or "eventAsJson" or "stringValue" or "receipt" or "message" or "proof" or "authToken" or "address" => 20_000,
        _ => 500,
    };

    static bool Fits(IMessage message) => message.Descriptor.Fields.InDeclarationOrder().All(field => Fits(field, field.Accessor.GetValue(message)));

    static bool Fits(FieldDescriptor field, object? value) => value switch
    {
        // The store ends a text at its first zero.
        string text => text.Length <= LongestText(field.JsonName) && !text.Contains('\0'),
        float number => float.IsFinite(number),
        double number => double.IsFinite(number),
        IMessage message => Fits(message),
        IDictionary map => map.Count <= kLongestList && map.Keys.Cast<object?>().Concat(map.Values.Cast<object?>()).All(part => Fits(field, part)),
        IList list => list.Count <= kLongestList && list.Cast<object?>().All(part => Fits(field, part)),
        _ => true,
    };
}
