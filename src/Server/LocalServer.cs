using System.Net;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;
using Protocol;
using Server.Rooms;

namespace Server;

/// <summary>The complete game server, running inside this process: account services and realtime rooms.</summary>
public sealed class LocalServer : IAsyncDisposable
{
    static readonly TimeSpan sDay = TimeSpan.FromDays(1);

    /// <summary>Silence of a connection after which the server checks whether the client is still there.</summary>
    static readonly TimeSpan sPingDelay = TimeSpan.FromMinutes(1);

    readonly WebApplication _backend;
    readonly RoomServer _rooms;
    readonly Timer _dailyCleanup;

    LocalServer(WebApplication backend, RoomServer rooms, ServerClock clock, X509Certificate2 certificate, bool isOpen)
    {
        _backend = backend;
        _rooms = rooms;
        Clock = clock;
        Certificate = certificate;
        // If only this computer can connect, the first cleanup waits a day, so that the player has signed in before unused accounts are erased.
        _dailyCleanup = new Timer(_ => EraseAbandonedAsync(), state: null, dueTime: isOpen ? TimeSpan.Zero : sDay, period: sDay);
        var addresses = backend.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses;
        BackendPort = new Uri(addresses.First()).Port;
    }

    public int BackendPort { get; }
    public int RoomPort => _rooms.Port;
    public RoomWorld World => _rooms.World;
    public ServerClock Clock { get; }

    /// <summary>The players' accounts, as the rooms use them.</summary>
    public IAccounts Accounts => _backend.Services.GetRequiredService<IAccounts>();

    /// <summary>Announced maintenance and updates, and the bans.</summary>
    public NoticeBoard Notices => _backend.Services.GetRequiredService<NoticeBoard>();

    /// <summary>The server's certificate, which a client in the same process trusts without asking the player.</summary>
    public X509Certificate2 Certificate { get; }

    public static async Task<LocalServer> StartAsync(LocalServerOptions options, CancellationToken cancel = default)
    {
        Directory.CreateDirectory(options.DataFolder);
        // The accounts' file must be created before the certificate: once there is a certificate, the store reports an empty file as lost accounts.
        bool isFirstStart = !ServerCertificate.IsIn(options.DataFolder);
        if (isFirstStart) AccountStore.CreateFile(options.DataFolder);
        var certificate = ServerCertificate.LoadOrCreate(options.DataFolder);
        var clock = new ServerClock(options.Speed, options.Machine);
        if (options.HoldsClock) clock.Hold();

        var backend = BuildBackend(options, certificate, clock);
        try
        {
            backend.Use(backend.Services.GetRequiredService<AnswerLimit>().ServeAsync);
            backend.MapBackend();
            // The tables load now, while the port opens. Otherwise the first caller would wait for them, and a broken table would show only then.
            await Task.WhenAll(backend.StartAsync(cancel), Task.Run(backend.Services.LoadBackend, cancel));
            var world = new RoomWorld(backend.Services.GetRequiredService<IAccounts>(), clock, backend.Services.GetRequiredService<GameContent>(), options.Seed)
            {
                Bills = backend.Services.GetRequiredService<Bills>(),
                ApiKey = options.ApiKey,
                TakesTestActions = options.TakesTestActions && !options.OpenToNetwork,
                IsTooOld = version => backend.Services.GetRequiredService<NoticeBoard>().Current.Update?.ShutsOut(version) == true,
            };
            var rooms = RoomServer.Start(world, certificate, options.RoomPort, options.OpenToNetwork);
            return new LocalServer(backend, rooms, clock, certificate, options.OpenToNetwork);
        }
        catch
        {
            // Otherwise the parts that have started would keep the process alive after it has reported the failure.
            await backend.DisposeAsync();
            throw;
        }
    }

    static WebApplication BuildBackend(LocalServerOptions options, X509Certificate2 certificate, ServerClock clock)
    {
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ApplicationName = "Server" });
        builder.WebHost.UseKestrelCore().UseKestrelHttpsConfiguration().ConfigureKestrel(kestrel =>
        {
            // Otherwise the push connection of a client that has vanished without a word would stay open for ever.
            kestrel.Limits.Http2.KeepAlivePingDelay = sPingDelay;
            kestrel.Limits.Http2.MaxStreamsPerConnection = AnswerLimit.MaxCallsPerConnection;
            kestrel.Listen(options.OpenToNetwork ? OwnAddress.Any : IPAddress.Loopback, options.BackendPort, listen => ConfigurePort(listen, certificate));
        });
        builder.Logging.SetMinimumLevel(LogLevel.Warning).AddProvider(new FaultLog());
        // A failed start isn't logged, since the caller of StartAsync gets it as an exception.
        builder.Logging.AddFilter("Microsoft.Extensions.Hosting", LogLevel.None);
        builder.Services.AddSingleton<IHostLifetime, HostedByTheGame>();
        builder.Services.AddRouting();
        builder.Services.AddGrpc(calls =>
        {
            calls.MaxReceiveMessageSize = CallLimits.LargestCall;
            calls.Interceptors.Add<CallLimits>();
        });
        builder.Services.AddBackend(options, clock);
        return builder.Build();
    }

    static void ConfigurePort(ListenOptions listen, X509Certificate2 certificate)
    {
        var callers = new Callers();
        var bills = listen.ApplicationServices.GetRequiredService<Bills>();
        var handshakes = listen.ApplicationServices.GetRequiredService<HandshakeQueue>();
        listen.Protocols = HttpProtocols.Http2;
        // Connections are limited before the TLS handshake, which costs more than a call.
        listen.Use(next => async connection =>
        {
            using var admission = callers.Admit(connection.RemoteEndPoint);
            if (admission is null)
            {
                connection.Abort();
                return;
            }
            if (!await SendsDataAsync(connection)) return;
            // The handshake is charged to the connection, and so are its calls until their player is known.
            var bill = bills.OpenFor(connection);
            // The next step does the TLS handshake, and then serves the connection until it closes. Only the handshake keeps a thread of the queue busy.
            await handshakes.RunAsync(bill, () => next(connection));
        });
        listen.UseHttps(certificate, https => https.SslProtocols = SslProtocols.Tls12 | SslProtocols.Tls13);
    }

    /// <summary>Whether the caller sends anything in time. Waits for the first bytes, but leaves them to be read.</summary>
    static async Task<bool> SendsDataAsync(ConnectionContext connection)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(connection.ConnectionClosed);
        timeout.CancelAfter(LinkLimits.Handshake);
        try
        {
            var received = await connection.Transport.Input.ReadAsync(timeout.Token);
            bool hasData = !received.Buffer.IsEmpty;
            connection.Transport.Input.AdvanceTo(received.Buffer.Start);
            return hasData;
        }
        catch (Exception e) when (e is OperationCanceledException or IOException)
        {
            return false;
        }
    }

    /// <inheritdoc cref="BackendServices.EraseAbandonedAsync"/>
    public Task EraseAbandonedAsync() => _backend.Services.EraseAbandonedAsync();

    /// <inheritdoc cref="RoomServer.Pass"/>
    public void Pass(TimeSpan time, TimeSpan timeout) => _rooms.Pass(time, timeout);

    /// <inheritdoc cref="RoomLoop.TakeWorstDelay"/>
    public TimeSpan TakeWorstDelay() => _rooms.TakeWorstDelay();

    /// <inheritdoc cref="RoomServer.VisitRoomsAsync"/>
    public Task VisitRoomsAsync(Action<Room> visit) => _rooms.VisitRoomsAsync(visit);

    public async ValueTask DisposeAsync()
    {
        await _dailyCleanup.DisposeAsync();
        await _rooms.DisposeAsync();
        await _backend.StopAsync(TimeSpan.FromSeconds(2));
        await _backend.DisposeAsync();
        Certificate.Dispose();
    }

    /// <summary>Leaves signals such as Ctrl+C to the program, which stops its server itself.</summary>
    sealed class HostedByTheGame : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;
        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
