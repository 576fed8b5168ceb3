using System.Security.Cryptography.X509Certificates;
using Grpc.Net.Client;
using Server.Tests.Rooms;

namespace Server.Tests;

/// <summary>A real server with its own data, and connections to it over TLS.</summary>
public sealed class RunningServer : IAsyncDisposable
{
    readonly string _data = Directory.CreateTempSubdirectory("quorrels-").FullName;
    readonly List<GrpcChannel> _channels = [];

    RunningServer()
    {
    }

    double Speed { get; init; } = 1;

    public LocalServer Local { get; private set; } = null!;

    internal TestTime Time { get; private set; } = TestTime.Real;

    public string DataFolder => _data;

    /// <summary>Device ID of the person who runs the server; empty if there is none.</summary>
    public string HostDevice { get; set; } = "";

    public static async Task<RunningServer> StartAsync(double speed = 1)
    {
        var server = new RunningServer { Speed = speed };
        await server.StartAgainAsync();
        return server;
    }

    public async Task StartAgainAsync()
    {
        if (Local is not null)
            await Local.DisposeAsync();
        Local = await LocalServer.StartAsync(new LocalServerOptions
        {
            DataFolder = _data,
            ContentFolder = GameFolders.Content,
            HostDevice = () => HostDevice,
            Seed = 7,
            Speed = Speed,
            Machine = Noon.Machine, // a clock that starts at noon
        });
        Time = new TestTime(Local.Clock, Local.Pass);
    }

    public GrpcChannel Connect()
    {
        var channel = Connect(Local.BackendPort, Local.Certificate);
        _channels.Add(channel);
        return channel;
    }

    public static GrpcChannel Connect(int port, X509Certificate2 certificate) => GrpcChannel.ForAddress($"https://127.0.0.1:{port}", new GrpcChannelOptions
    {
        DisposeHttpClient = true,
        HttpHandler = Handler(certificate),
    });

    public static SocketsHttpHandler Handler(X509Certificate2 certificate) => new()
    {
        SslOptions = { RemoteCertificateValidationCallback = (_, shown, _, _) => shown?.GetCertHashString() == certificate.GetCertHashString() },
    };

    /// <summary>Registers the player of a device. If the device is already known, its player signs in again.</summary>
    public async Task<TestPlayer> NewPlayerAsync(string device = "device-1") => await TestPlayer.RegisterAsync(this, device);

    public async ValueTask DisposeAsync()
    {
        foreach (var channel in _channels)
            channel.Dispose();
        await Local.DisposeAsync();
        Directory.Delete(_data, recursive: true);
    }
}
