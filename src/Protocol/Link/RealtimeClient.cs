using System.Collections.Concurrent;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;

namespace Protocol;

/// <summary>The client's end of the realtime link. <see cref="ProcessEvents"/> raises its events. Each object serves one connection.</summary>
public sealed class RealtimeClient
{
    enum EventKind { Connection, Lost, Login, LoginError, UdpInit, RoomJoined, RoomLeft, Command }

    readonly record struct Event(EventKind What, string Text = "", KeyValues? Data = null, int Number = 0, bool Success = false);

    const int kNoLag = -1;

    static int sConnectingClients;

    readonly ConcurrentQueue<Event> mEvents = new();
    readonly Dictionary<int, RoomHandle> mRooms = [];
    Link? mLink;
    bool mIsUsed;
    bool mHasLeft;
    volatile bool mReportsLag;

    /// <summary>Latest mean round trip in milliseconds. Only one is kept, since a game that was paused for hours must not handle them all at once.</summary>
    int mLag = kNoLag;

    /// <summary>Raised when the connection is established, or has failed for the given reason.</summary>
    public event Action<bool, string>? Connection;

    /// <summary>Raised when the connection has ended for the given reason, even if this client has closed it.</summary>
    public event Action<string>? ConnectionLost;
    public event Action? LoggedIn;
    public event Action<string>? LoginError;

    /// <summary>Raised after <see cref="InitUdp"/>, with true if there is an unreliable channel.</summary>
    public event Action<bool>? UdpInit;

    /// <summary>Raised after a ping with the mean round trip in milliseconds, if the lag monitor is enabled.</summary>
    public event Action<int>? PingPong;
    public event Action<RoomHandle>? RoomJoined;

    /// <summary>Raised when the server reports that the player is no longer in the room.</summary>
    public event Action<RoomHandle>? RoomLeft;

    /// <summary>Raised when the server has sent a command, with its name and data.</summary>
    public event Action<string, KeyValues>? ExtensionResponse;

    /// <summary>
    /// Handles urgent frames on the link's own thread, so that they needn't wait for <see cref="ProcessEvents"/>. Returns false for all other frames, which
    /// raise events.
    /// </summary>
    public Func<Frame, bool>? HandleAtOnce { get; init; }

    /// <summary>True while a client of this process is connecting to a server.</summary>
    public static bool IsAnyConnecting => Volatile.Read(ref sConnectingClients) > 0;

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
        if (mIsUsed) throw new InvalidOperationException("One client serves one connection");
        mIsUsed = true;
        Interlocked.Increment(ref sConnectingClients);
        _ = Task.Run(() => ConnectAsync(settings));
    }

    public void Login(string userName, string password, string zone, KeyValues parameters)
    {
        KeyValues login = new KeyValues(capacity: 4)
            .PutUtf("user", userName)
            .PutUtf("password", password)
            .PutUtf("zone", zone)
            .PutObject("data", parameters);
        mLink?.Send(new Frame(FrameKind.Login, Data: login));
    }

    /// <summary>
    /// Raises <see cref="UdpInit"/> with false. There is no unreliable channel, since rooms judge steps and shots by their order, which only a single
    /// connection preserves.
    /// </summary>
    public void InitUdp() => mEvents.Enqueue(new Event(EventKind.UdpInit, Success: false));

    public void EnableLagMonitor(bool enabled) => mReportsLag = enabled;

    public void SendToZone(string command, KeyValues data) => mLink?.Send(command, data);

    public void SendToRoom(string command, KeyValues data, RoomHandle room) => mLink?.Send(command, data, room.Number);

    public void LeaveRoom(RoomHandle room) => mLink?.Send(new Frame(FrameKind.LeaveRoom, room.Number));

    /// <summary>Ends the connection once everything has been sent.</summary>
    public void Disconnect()
    {
        mHasLeft = true;
        mLink?.Close("Left");
    }

    /// <summary>Breaks the connection without a goodbye, as a lost network would.</summary>
    public void Cut()
    {
        mHasLeft = true;
        mLink?.Cut("Connection lost");
    }

    /// <summary>Raises the events for everything that has happened since the last call.</summary>
    public void ProcessEvents()
    {
        // Only handles events that are queued now, since a listener that causes new ones could otherwise keep the caller busy forever.
        for (int left = mEvents.Count; left > 0 && mEvents.TryDequeue(out Event e); left--) Deliver(e);
        int lag = Interlocked.Exchange(ref mLag, kNoLag);
        if (lag != kNoLag) PingPong?.Invoke(lag);
    }

    void Deliver(in Event e)
    {
        switch (e.What)
        {
            case EventKind.Connection: Connection?.Invoke(e.Success, e.Text); break;
            case EventKind.Lost:
                mRooms.Clear();
                ConnectionLost?.Invoke(e.Text);
                break;
            case EventKind.Login: LoggedIn?.Invoke(); break;
            case EventKind.LoginError: LoginError?.Invoke(e.Text); break;
            case EventKind.UdpInit: UdpInit?.Invoke(e.Success); break;
            case EventKind.Command: ExtensionResponse?.Invoke(e.Text, e.Data ?? new KeyValues()); break;
            case EventKind.RoomJoined:
                var joined = new RoomHandle(e.Number, e.Text);
                mRooms[e.Number] = joined;
                RoomJoined?.Invoke(joined);
                break;
            case EventKind.RoomLeft:
                if (mRooms.Remove(e.Number, out RoomHandle? left)) RoomLeft?.Invoke(left);
                break;
        }
    }

    async Task ConnectAsync(RealtimeSettings settings)
    {
        var socket = new TcpClient { NoDelay = true };
        try
        {
            using var timeout = new CancellationTokenSource(LinkLimits.Handshake);
            await socket.ConnectAsync(settings.Host, settings.Port, timeout.Token).ConfigureAwait(false);
            var secure = new SslStream(socket.GetStream(), leaveInnerStreamOpen: false,
                (_, certificate, _, _) => certificate is X509Certificate2 shown && settings.Trust(shown));
            await secure.AuthenticateAsClientAsync(
                new SslClientAuthenticationOptions { TargetHost = settings.Host }, timeout.Token).ConfigureAwait(false);
            var link = new Link(secure, LinkLimits.FromServer)
            {
                Received = OnReceived,
                Measured = ms => { if (mReportsLag) Volatile.Write(ref mLag, ms); },
                Closed = reason => mEvents.Enqueue(new Event(EventKind.Lost, reason)),
            };
            mLink = link;
            mEvents.Enqueue(new Event(EventKind.Connection, Success: true));
            link.Start();
            // The player may have left while there was no link to close yet.
            if (mHasLeft) link.Close("Left");
        }
        catch (Exception e) when (e is SocketException or IOException or AuthenticationException or OperationCanceledException)
        {
            socket.Dispose();
            string reason = e is AuthenticationException ? "The server's certificate is not the expected one" : e.Message;
            mEvents.Enqueue(new Event(EventKind.Connection, reason, Success: false));
        }
        finally
        {
            Interlocked.Decrement(ref sConnectingClients);
        }
    }

    void OnReceived(Frame frame)
    {
        if (HandleAtOnce?.Invoke(frame) == true) return;
        switch (frame.Kind)
        {
            case FrameKind.Command: mEvents.Enqueue(new Event(EventKind.Command, frame.Name, frame.Data)); break;
            case FrameKind.LoggedIn: mEvents.Enqueue(new Event(EventKind.Login)); break;
            case FrameKind.Refused: mEvents.Enqueue(new Event(EventKind.LoginError, frame.Name)); break;
            case FrameKind.RoomJoined: mEvents.Enqueue(new Event(EventKind.RoomJoined, frame.Name, Number: (int)frame.Number)); break;
            case FrameKind.RoomLeft: mEvents.Enqueue(new Event(EventKind.RoomLeft, Number: (int)frame.Number)); break;
        }
    }
}
