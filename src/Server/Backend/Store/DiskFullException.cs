using Grpc.Core;

namespace Server;

/// <summary>The store had no room for a change, and nothing of it was kept. A caller hears just that.</summary>
public sealed class DiskFullException(Exception cause) : RpcException(new Status(StatusCode.ResourceExhausted, "the server's disk is full", cause));
