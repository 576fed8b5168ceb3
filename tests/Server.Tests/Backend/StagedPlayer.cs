using Api;
using Grpc.Core;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using ErrorCode = Api.ErrorCode;
using Status = Grpc.Core.Status;

namespace Server.Tests;

/// <summary>A player who calls the services directly, without a connection. The object is also the context of these calls.</summary>
sealed class StagedPlayer : ServerCallContext
{
    readonly Dictionary<object, object> mState = [];

    public StagedPlayer(StagedBackend backend, string name)
    {
        Name = name;
        var call = new DefaultHttpContext();
        // The services charge the cost of each call to a bill, which the real server attaches to the connection.
        call.Features.Set<IConnectionItemsFeature>(new ConnectionItems(backend.The<Bills>().OfNewcomer(caller: null)));
        // If a call's context isn't of the gRPC library's own type, the library looks here for the HTTP request.
        mState["__HttpContext"] = call;
        ProfileRegistrationReply registered = backend.The<PlayerService>().RegisterProfile(new()
        {
            Type = ProfileType.AndroidDevice,
            ProfileId = name,
            DeviceId = name,
            DisplayName = name,
            Username = $"zor-{name}",
        }, this).Result;
        Assert.Equal(ErrorCode.Success, registered.Status.Code);
        Id = registered.Profile.PlayerId;
        ShortId = registered.Profile.ShortId;
        call.Request.Headers.Authorization = $"Bearer {registered.Token}";
        backend.The<PlayerService>().RegisterForGame(new() { GameId = PlayerMessages.kGameId, PlayerId = Id }, this).Wait();
    }

    public string Name { get; }
    public string Id { get; }
    public string ShortId { get; }

    protected override string MethodCore => "";
    protected override string HostCore => "";
    protected override string PeerCore => "";
    protected override DateTime DeadlineCore => DateTime.MaxValue;
    protected override Metadata RequestHeadersCore { get; } = [];
    protected override CancellationToken CancellationTokenCore => default;
    protected override Metadata ResponseTrailersCore { get; } = [];
    protected override Status StatusCore { get; set; }
    protected override WriteOptions? WriteOptionsCore { get; set; }
    protected override AuthContext AuthContextCore { get; } = new("", []);
    protected override IDictionary<object, object> UserStateCore => mState;
    protected override ContextPropagationToken CreatePropagationTokenCore(ContextPropagationOptions? options) => throw new NotSupportedException();
    protected override Task WriteResponseHeadersAsyncCore(Metadata responseHeaders) => Task.CompletedTask;

    sealed class ConnectionItems(Bill bill) : IConnectionItemsFeature
    {
        public IDictionary<object, object?> Items { get; set; } = new Dictionary<object, object?> { [typeof(Bill)] = bill };
    }
}
