namespace Client;

/// <summary>Checks every ten seconds which subscribers are due, and lets them send their requests to the server.</summary>
public sealed class PollRequestManager
{
    static readonly PollRequestManager instance = new();

    readonly List<IPollRequestSubscriber> pollRequestSubscribers = [];
    readonly float pollRateInSeconds = 10;
    IPollAllowFetchHandler? pollFetchAllow;
    CancellationTokenSource? cancellationTokenSource;

    public bool IsPollInProgress => cancellationTokenSource is not null;

    /// <summary>Returns the only instance. Subscribers may register with it before polling has started.</summary>
    public static PollRequestManager GetInstance() => instance;

    /// <summary>Starts polling. Further calls only replace the handler.</summary>
    public static void Init(IPollAllowFetchHandler pollFetchAllow)
    {
        var isFirst = instance.pollFetchAllow is null;
        instance.pollFetchAllow = pollFetchAllow;
        if (!isFirst)
            return;
        instance.StartPolling();
        GameActionManager.ApplicationActions.OnApplicationPause += instance.OnPause;
        App.Quitting += instance.StopPolling;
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
        StartRefreshTask(cancellationTokenSource.Token).Forget();
    }

    public void StopPolling()
    {
        cancellationTokenSource?.Cancel();
        cancellationTokenSource = null;
    }

    void OnPause(bool isPaused)
    {
        if (isPaused)
            StopPolling();
        else
            StartPolling();
    }

    async Task StartRefreshTask(CancellationToken stop)
    {
        while (!stop.IsCancellationRequested)
        {
            await Clock.Delay(pollRateInSeconds, stop);
            await SendRequests();
        }
    }

    async Task SendRequests()
    {
        List<Task> requests = [];
        // A copy, since subscribers may register or unregister while the requests are being started.
        foreach (var subscriber in pollRequestSubscribers.ToArray())
        {
            bool isAllowed = !subscriber.ShouldCheckAllowStatus || pollFetchAllow!.CanFetchData();
            if (isAllowed) requests.Add(Try(subscriber));
        }
        await Task.WhenAll(requests);
    }

    // A subscriber that fails must not stop the others.
    async Task Try(IPollRequestSubscriber subscriber)
    {
        try
        {
            // The subscriber adds up these seconds until its next request is due.
            await subscriber.TrySendRequest(pollRateInSeconds);
        }
        catch (Exception error)
        {
            Log.Write($"{subscriber.GetType().Name} could not ask the server: {error}");
        }
    }
}
