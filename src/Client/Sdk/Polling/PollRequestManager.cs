namespace Client;

/// <summary>Gives everybody who asks the server regularly his turn, every ten seconds.</summary>
public sealed class PollRequestManager
{
    static PollRequestManager? instance;

    readonly List<IPollRequestSubscriber> pollRequestSubscribers = [];
    readonly float pollRateInSeconds = 10;
    IPollAllowFetchHandler pollFetchAllow;
    CancellationTokenSource? cancellationTokenSource;

    PollRequestManager(IPollAllowFetchHandler guard)
    {
        pollFetchAllow = guard;
        StartPolling();
        GameActionManager.ApplicationActions.OnApplicationPause += isPaused =>
        {
            if (isPaused)
                StopPolling();
            else
                StartPolling();
        };
        App.Quitting += StopPolling;
    }

    public bool IsPollInProgress => cancellationTokenSource is not null;

    public static PollRequestManager? GetInstance() => instance;

    /// <summary>A second call replaces only the guard.</summary>
    public static void Init(IPollAllowFetchHandler pollFetchAllow)
    {
        instance ??= new PollRequestManager(pollFetchAllow);
        instance.pollFetchAllow = pollFetchAllow;
    }

    public void Register(IPollRequestSubscriber subscriber)
    {
        if (!pollRequestSubscribers.Contains(subscriber))
            pollRequestSubscribers.Add(subscriber);
    }

    public void UnRegister(IPollRequestSubscriber subscriber) => pollRequestSubscribers.Remove(subscriber);

    public void StartPolling()
    {
        if (IsPollInProgress)
            return;
        cancellationTokenSource = new CancellationTokenSource();
        Poll(cancellationTokenSource.Token).Forget();
    }

    public void StopPolling()
    {
        cancellationTokenSource?.Cancel();
        cancellationTokenSource = null;
    }

    async Task Poll(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            await Clock.Delay(pollRateInSeconds, stop);
            await SendRequests();
        }
    }

    async Task SendRequests()
    {
        var due = pollRequestSubscribers.ToArray().Where(subscriber => !subscriber.ShouldCheckAllowStatus || pollFetchAllow.CanFetchData());
        await Task.WhenAll(due.Select(Try));
    }

    // One that fails must not take the others' turns away.
    async Task Try(IPollRequestSubscriber subscriber)
    {
        try
        {
            await subscriber.TrySendRequest(pollRateInSeconds);
        }
        catch (Exception error)
        {
            Log.Write($"{subscriber.GetType().Name} could not ask the server: {error}");
        }
    }
}
