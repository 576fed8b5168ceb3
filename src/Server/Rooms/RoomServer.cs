using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using Protocol;

namespace Server.Rooms;

/// <summary>Accepts the clients' realtime connections and passes their messages to the rooms.</summary>
public sealed class RoomServer : IAsyncDisposable
{
    static readonly TimeSpan sAcceptRetryDelay = TimeSpan.FromSeconds(1);

    readonly RoomWorld mWorld;
    readonly TcpListener mListener;
    readonly SslStreamCertificateContext mCertificate;
    readonly RoomLoop mLoop;
    readonly Hall mHall;
    readonly ConcurrentDictionary<Link, bool> mLinks = new();
    readonly Callers mCallers = new();
    readonly HandshakeQueue mHandshakeQueue = new();
    readonly CancellationTokenSource mEnd = new();
    readonly Task mAccepting;

    /// <summary>Number of sends, as counted by <see cref="Link.Sent"/>, that are known to be delivered.</summary>
    long mDelivered;

    /// <summary>Number of TLS handshakes that are under way.</summary>
    int mHandshakes;

    RoomServer(TcpListener listener, X509Certificate2 certificate, RoomWorld world)
    {
        mWorld = world;
        mListener = listener;
        // Creating the context costs more than a handshake, so all handshakes share one.
        mCertificate = SslStreamCertificateContext.Create(certificate, additionalCertificates: null, offline: true);
        mLoop = new RoomLoop(world);
        mHall = new Hall(world, mLoop);
        mLoop.Start(mHall.Step);
        mAccepting = AcceptAsync();
    }

    public int Port => ((IPEndPoint)mListener.LocalEndpoint).Port;
    public RoomWorld World => mWorld;

    /// <summary>Counts connections, rooms and running matches, for measurements and leak tests.</summary>
    public Task<RoomCounts> CountAsync() => mLoop.AskAsync(mHall.Count);

    /// <inheritdoc cref="RoomLoop.TakeWorstDelay"/>
    public TimeSpan TakeWorstDelay() => mLoop.TakeWorstDelay();

    /// <summary>Lets a test change every room, on the rooms' own thread.</summary>
    public Task VisitRoomsAsync(Action<Room> visit) => mLoop.AskAsync(() =>
    {
        foreach (Room room in mHall.Rooms) visit(room);
        // AskAsync needs a result, but nobody reads it.
        return true;
    });

    /// <summary>
    /// Lets this much time pass at once. Messages that players have sent and connections that they have lost are handled first, and when this returns,
    /// players have received everything that followed.
    /// </summary>
    public void Pass(TimeSpan time, TimeSpan timeout)
    {
        AwaitDelivery(timeout);
        mWorld.Clock.Pass(time);
        // Wakes the rooms' thread, which sleeps as long as no step is due.
        mLoop.Post(() => { });
        mLoop.AwaitQuiet(timeout);
        AwaitDelivery(timeout);
    }

    void AwaitDelivery(TimeSpan timeout)
    {
        // A client may have finished its handshake and sent messages before the server has created the link that receives them.
        SpinWait.SpinUntil(() => Volatile.Read(ref mHandshakes) == 0, timeout);
        // Time is only passed while the clients run in this process, so the number includes what they have sent.
        long sent = Link.Sent;
        bool isAllDelivered = sent == mDelivered;
        if (!isAllDelivered) Task.WaitAll([.. mLinks.Keys.Select(link => link.WaitForRoundTrip())], timeout);
        mDelivered = sent;
        mLoop.AwaitQuiet(timeout);
    }

    public static RoomServer Start(RoomWorld world, X509Certificate2 certificate, int port, bool openToNetwork)
    {
        var listener = new TcpListener(openToNetwork ? OwnAddress.Any : IPAddress.Loopback, port);
        if (listener.Server.AddressFamily == AddressFamily.InterNetworkV6) listener.Server.DualMode = true;
        listener.Start(backlog: 128);
        return new RoomServer(listener, certificate, world);
    }

    public async ValueTask DisposeAsync()
    {
        await mEnd.CancelAsync();
        mListener.Stop();
        await mAccepting;
        await mLoop.AskAsync(() =>
        {
            mHall.Close();
            // AskAsync needs a result, but nobody reads it.
            return true;
        });
        mLoop.Stop();
        mHandshakeQueue.Dispose();
    }

    async Task AcceptAsync()
    {
        while (!mEnd.IsCancellationRequested)
        {
            try
            {
                TcpClient socket = await mListener.AcceptTcpClientAsync(mEnd.Token).ConfigureAwait(false);
                _ = WelcomeAsync(socket);
            }
            catch (Exception) when (mEnd.IsCancellationRequested)
            {
                // The server closes.
            }
            catch (SocketException e)
            {
                // A caller who has hung up, or a short lack of handles, must not stop the server from accepting others.
                ErrorOutput.WriteLine("Rooms: a connection was not taken: " + e.Message);
                await Task.Delay(sAcceptRetryDelay).ConfigureAwait(false);
            }
        }
    }

    async Task WelcomeAsync(TcpClient socket)
    {
        IDisposable? place = null;
        try
        {
            EndPoint? caller = socket.Client.RemoteEndPoint;
            place = mCallers.Admit(caller);
            if (place is null)
            {
                socket.Dispose();
                return;
            }
            socket.NoDelay = true;
            Bill bill = mWorld.Bills.OfNewcomer(caller);
            var secure = new SslStream(socket.GetStream());
            using var timeout = CancellationTokenSource.CreateLinkedTokenSource(mEnd.Token);
            timeout.CancelAfter(LinkLimits.Handshake);
            // Waits until there is something to read. The handshake is counted only after that, so that AwaitDelivery doesn't wait for silent callers.
            await socket.Client.ReceiveAsync(Memory<byte>.Empty, timeout.Token).ConfigureAwait(false);
            Visitor visitor = await ShakeHandsAsync(secure, caller, bill, place, timeout.Token).ConfigureAwait(false);
            // From now on, the link frees the place when it closes.
            place = null;
            // The client has as much time again to sign in.
            await Task.Delay(LinkLimits.Handshake, mEnd.Token).ConfigureAwait(false);
            if (visitor.Account is null) visitor.Link.Close("Sign in first");
        }
        catch (Exception e) when (e is IOException or AuthenticationException or OperationCanceledException or SocketException or ObjectDisposedException)
        {
            // The caller isn't a TLS client, has hung up or was too slow, or the server closes.
            socket.Dispose();
        }
        finally
        {
            place?.Dispose();
        }
    }

    /// <summary>Does the TLS handshake, and then starts the link. Counts as a handshake until the link is started.</summary>
    async Task<Visitor> ShakeHandsAsync(SslStream secure, EndPoint? caller, Bill bill, IDisposable place, CancellationToken stop)
    {
        Interlocked.Increment(ref mHandshakes);
        try
        {
            var options = new SslServerAuthenticationOptions { ServerCertificateContext = mCertificate };
            await mHandshakeQueue.RunAsync(bill, () => secure.AuthenticateAsServerAsync(options, stop)).ConfigureAwait(false);
            return StartLink(secure, caller, bill, place);
        }
        finally
        {
            Interlocked.Decrement(ref mHandshakes);
        }
    }

    /// <summary>Starts the link, from which messages arrive from then on.</summary>
    /// <param name="place">The caller's place among the open connections, freed when the link closes.</param>
    Visitor StartLink(SslStream secure, EndPoint? caller, Bill bill, IDisposable place)
    {
        var link = new Link(secure, LinkLimits.FromClient);
        var visitor = new Visitor(link, bill) { Household = Callers.HouseholdOf(caller) };
        link.BeforeReading = size =>
        {
            visitor.Bill.AddMessage(size);
            return mLoop.WaitForSpace(visitor.Bill);
        };
        link.Received = frame =>
        {
            // Speech goes straight to the hearers, without waiting for the rooms' thread.
            if (frame.Name == VoiceCommands.SPEECH && visitor.Voice is { } speaker) speaker.Speak(frame.Data, mWorld.Now);
            else mLoop.Post(visitor.Bill, () => mHall.Receive(visitor, frame));
        };
        link.Closed = _ =>
        {
            place.Dispose();
            mLoop.Post(visitor.Bill, () => mHall.Gone(visitor));
            // Comes last: AwaitDelivery must find the link until the rooms' thread has been notified.
            mLinks.TryRemove(link, out bool _);
        };
        mLinks[link] = true;
        link.Start();
        return visitor;
    }
}
