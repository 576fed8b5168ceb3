/*
 * Stands in as a call invoker without a connection: each of the five kinds of gRPC call throws the
 * same FailedPrecondition status, so a service can be built and held before it has a channel.
 */
using Grpc.Core;

namespace Client;

/// <summary>Replaces the channel of a service that has none yet. Every call fails.</summary>
sealed class NoChannel : CallInvoker
{
    public static NoChannel Instance { get; } = new();

    /// <summary>
    /// Creates a new exception at each access, so that calls failing at the same time don't share
    /// one stack trace.
    /// </summary>
    static RpcException Refusal => new(new Status(StatusCode.FailedPrecondition, "The service has no channel yet"));

    /// <summary>
    /// Throws at the call itself instead of returning a call that fails later, so the caller's try
    /// block must enclose the call and not just the await.
    /// </summary>
    public override AsyncUnaryCall<TResponse> AsyncUnaryCall<TRequest, TResponse>(Method<TRequest, TResponse> method,
        string? host, CallOptions options, TRequest request) =>
        throw Refusal;
    public override TResponse BlockingUnaryCall<TRequest, TResponse>(Method<TRequest, TResponse> method, string? host, CallOptions options, TRequest request) =>
        throw Refusal;
    public override AsyncServerStreamingCall<TResponse> AsyncServerStreamingCall<TRequest, TResponse>(Method<TRequest, TResponse> method,
        string? host, CallOptions options, TRequest request) =>
        throw Refusal;
    public override AsyncClientStreamingCall<TRequest, TResponse> AsyncClientStreamingCall<TRequest, TResponse>(Method<TRequest, TResponse> method,
        string? host, CallOptions options) =>
        throw Refusal;
    public override AsyncDuplexStreamingCall<TRequest, TResponse> AsyncDuplexStreamingCall<TRequest, TResponse>(Method<TRequest, TResponse> method,
        string? host, CallOptions options) =>
        throw Refusal;
}
