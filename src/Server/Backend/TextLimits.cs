using System.Collections;
using Google.Protobuf;
using Google.Protobuf.Reflection;
using Grpc.Core;
using Grpc.Core.Interceptors;

namespace Server;

/// <summary>Refuses calls with a text longer than any that the game writes: what players send may be stored, and is then read with every account.</summary>
public sealed class TextLimits : Interceptor
{
    /// <summary>The largest call writes the document that a client keeps here, whose letters may take three bytes each.</summary>
    public const int LargestCall = 384 * 1024;

    /// <summary>Names and ids; what holds a whole document has a limit where it is read.</summary>
    const int kLongest = 500;

    static readonly HashSet<string> sDocuments =
        ["clientDataAsJson", "dataAsJson", "eventAsJson", "stringValue", "receipt", "message", "proof", "authToken", "address"];

    public override Task<TResponse> UnaryServerHandler<TRequest,
        TResponse>(TRequest request, ServerCallContext context, UnaryServerMethod<TRequest, TResponse> continuation)
    {
        if (request is IMessage message && message.CalculateSize() > kLongest && !Fits(message))
            throw new RpcException(new Status(StatusCode.InvalidArgument, "a text is too long"));
        return continuation(request, context);
    }

    static bool Fits(IMessage message) => message.Descriptor.Fields.InDeclarationOrder().All(field => Fits(field, field.Accessor.GetValue(message)));

    static bool Fits(FieldDescriptor field, object? value) => value switch
    {
        string text => text.Length <= kLongest || sDocuments.Contains(field.JsonName),
        IMessage message => Fits(message),
        IDictionary map => map.Keys.Cast<object?>().Concat(map.Values.Cast<object?>()).All(part => Fits(field, part)),
        IList list => list.Cast<object?>().All(part => Fits(field, part)),
        _ => true,
    };
}
