using Api;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Protocol;

/// <summary>Finds the status in a reply of the backend.</summary>
public static class Replies
{
    const int kStatusField = 1;

    /// <summary>The outcome of a call; null if the server sent none.</summary>
    public static Status? StatusOf(IMessage reply) => StatusFieldOf(reply)?.GetValue(reply) as Status;

    public static IFieldAccessor? StatusFieldOf(IMessage reply) => reply.Descriptor.FindFieldByNumber(kStatusField)?.Accessor;
}
