using Api;
using Google.Protobuf;

namespace Protocol;

/// <summary>What all replies of the backend have in common.</summary>
public static class Replies
{
    const int kStatusField = 1;

    /// <summary>The outcome of a call; null if the server sent none.</summary>
    public static Status? StatusOf(IMessage reply) =>
        reply.Descriptor.FindFieldByNumber(kStatusField)?.Accessor.GetValue(reply) as Status;
}
