using System.Collections.Concurrent;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Protocol;

/// <summary>
/// The player's side of the realtime link. Everything that happens is queued by the link's own threads
/// and delivered, in order, only inside <see cref="ProcessEvents"/>. One object serves one connection.
/// </summary>
public sealed class RealtimeClient
{
    enum Happening { Connection, Lost, Login, LoginError, UdpInit, RoomJoined, RoomLeft, Command }

    readonly record struct Event(Happening What, string Text = "", KeyValues? Data = null, int Number = 0, bool Success = false);

    const int kNone = -1;

    static int sConnecting;

    readonly ConcurrentQueue<Event> mEvents = new();
    readonly Dictionary<int, RoomHandle> mRooms = [];
    Link? mLink;
    bool mConnecting;
    bool mGivenUp;
    volatile bool mLagMonitor;

    /// <summary>Only the last one counts: a game that rests for hours must not answer them all at once.</summary>
    int mLag = kNone;

    /// <summary>The connection stands, or could not be made; the text says why not.</summary>
    public event Action<bool, string>? Connection;
    public event Action<string>? ConnectionLost;
    public event Action? LoggedIn;
    public event Action<string>? LoginError;

    /// <summary>Whether the unreliable channel can be used; without it everything goes over the main connection.</summary>
    public event Action<bool>? UdpInit;

    /// <summary>Mean round trip in milliseconds, after the last ping.</summary>
    public event Action<int>? PingPong;
    public event Action<RoomHandle>? RoomJoined;

    /// <summary>My user is no longer in the room.</summary>
    public event Action<RoomHandle>? RoomLeft;
    public event Action<string, KeyValues>? ExtensionResponse;

    /// <summary>Hears each frame on the link's own thread, for what cannot wait; true: it goes no further. To be set before connecting.</summary>
    public Func<Frame, bool>? HearsAtOnce { get; init; }

    /// <summary>Somebody in this process is shaking hands with a server.</summary>
    public static bool IsAnyConnecting => Volatile.Read(ref sConnecting) > 0;

    public bool IsConnected => mLink is { IsOpen: true };

    public RoomHandle? RoomByName(string? name)
    {
        foreach (RoomHandle room in mRooms.Values)
            if (room.Name == name) return room;
        return null;
    }

    public bool IsInRoom(RoomHandle room) => mRooms.ContainsKey(room.Number);

    public void Connect(RealtimeSettings settings)
    {
        if (mConnecting) throw new InvalidOperationException("One client serves one connection");
        mConnecting = true;
        Interlocked.Increment(ref sConnecting);
        _ = Task.Run(() => ConnectAsync(settings));
    }

    public void Login(string userName, string password, string zone, KeyValues parameters) =>
        mLink?.Send(new Frame(FrameKind.Login, 0, "", new KeyValues(4)
            .PutUtf("user", userName).PutUtf("password", password).PutUtf("zone", zone).PutObject("data", parameters)));

    /// <summary>
    /// Says through <see cref="UdpInit"/> that there is no unreliable channel: rooms judge steps and shots by their order, which only one line keeps.
    /// </summary>
    public void InitUdp() => mEvents.Enqueue(new Event(Happening.UdpInit));

    public void EnableLagMonitor(bool enabled) => mLagMonitor = enabled;

    public void SendToZone(string command, KeyValues data) => mLink?.Send(command, data);

    public void SendToRoom(string command, KeyValues data, RoomHandle room) => mLink?.Send(command, data, room.Number);

    public void LeaveRoom(RoomHandle room) => mLink?.Send(new Frame(FrameKind.LeaveRoom, room.Number, "", null));

    /// <summary>Ends the connection after what was sent before has gone out.</summary>
    public void Disconnect()
    {
        mGivenUp = true;
        mLink?.Close("Left");
    }

    /// <summary>Breaks the connection without a goodbye, as a lost network would.</summary>
    public void Cut()
    {
        mGivenUp = true;
        mLink?.Cut("Connection lost");
    }

    /// <summary>Delivers what happened since the last call.</summary>
    public void ProcessEvents()
    {
        // Only what lies here now: a listener that causes new events must not keep the caller for ever.
        for (int left = mEvents.Count; left > 0 && mEvents.TryDequeue(out Event e); left--) Deliver(e);
        if (Interlocked.Exchange(ref mLag, kNone) is var lag and not kNone) PingPong?.Invoke(lag);
    }

    void Deliver(in Event e)
    {
        switch (e.What)
        {
            case Happening.Connection: Connection?.Invoke(e.Success, e.Text); break;
            case Happening.Lost: mRooms.Clear(); ConnectionLost?.Invoke(e.Text); break;
            case Happening.Login: LoggedIn?.Invoke(); break;
            case Happening.LoginError: LoginError?.Invoke(e.Text); break;
            case Happening.UdpInit: UdpInit?.Invoke(e.Success); break;
            case Happening.Command: ExtensionResponse?.Invoke(e.Text, e.Data ?? new KeyValues()); break;
            case Happening.RoomJoined:
                var joined = new RoomHandle(e.Number, e.Text);
                mRooms[e.Number] = joined;
                RoomJoined?.Invoke(joined);
                break;
            case Happening.RoomLeft:
                if (mRooms.Remove(e.Number, out RoomHandle? left)) RoomLeft?.Invoke(left);
                break;
        }
    }

    async Task ConnectAsync(RealtimeSettings settings)
    {
        var socket = new TcpClient { NoDelay = true };
        try
        {
            using var patience = new CancellationTokenSource(LinkLimits.Handshake);
            await socket.ConnectAsync(settings.Host, settings.Port, patience.Token).ConfigureAwait(false);
            var secure = new SslStream(socket.GetStream(), false,
                (_, certificate, _, _) => certificate is X509Certificate2 shown && settings.Trust(shown));
            await secure.AuthenticateAsClientAsync(
                new SslClientAuthenticationOptions { TargetHost = settings.Host }, patience.Token).ConfigureAwait(false);
            var link = new Link(secure, LinkLimits.FromServer)
            {
                Received = OnReceived,
                Measured = ms => { if (mLagMonitor) Volatile.Write(ref mLag, ms); },
                Closed = reason => mEvents.Enqueue(new Event(Happening.Lost, reason)),
            };
            mLink = link;
            mEvents.Enqueue(new Event(Happening.Connection, Success: true));
            link.Start();
            if (mGivenUp) link.Close("Left");
        }
        catch (Exception e) when (e is SocketException or IOException or AuthenticationException or OperationCanceledException)
        {
            socket.Dispose();
            mEvents.Enqueue(new Event(Happening.Connection, e is AuthenticationException ? "The server's certificate is not the expected one" : e.Message));
        }
        finally
        {
            Interlocked.Decrement(ref sConnecting);
        }
    }

    void OnReceived(Frame frame)
    {
        if (HearsAtOnce?.Invoke(frame) == true) return;
        switch (frame.Kind)
        {
            case FrameKind.Command: mEvents.Enqueue(new Event(Happening.Command, frame.Name, frame.Data)); break;
            case FrameKind.LoggedIn: mEvents.Enqueue(new Event(Happening.Login, Number: (int)frame.Number)); break;
            case FrameKind.Refused: mEvents.Enqueue(new Event(Happening.LoginError, frame.Name)); break;
            case FrameKind.RoomJoined: mEvents.Enqueue(new Event(Happening.RoomJoined, frame.Name, Number: (int)frame.Number)); break;
            case FrameKind.RoomLeft: mEvents.Enqueue(new Event(Happening.RoomLeft, Number: (int)frame.Number)); break;
        }
    }
}
