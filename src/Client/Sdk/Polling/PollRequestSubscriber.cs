namespace Client;

/// <summary>Asks the server each time its period has passed.</summary>
public abstract class PollRequestSubscriber : IPollRequestSubscriber
{
    PollCounter mCounter;

    public virtual bool ShouldCheckAllowStatus => false;
    public abstract bool IsRequestInProgress { get; }
    public abstract float PollRateInSeconds { get; }

    public virtual async Task<bool> TrySendRequest(float pollDuration)
    {
        if (!mCounter.IsDue(pollDuration, PollRateInSeconds))
            return false;
        var isSent = await SendRequest();
        mCounter.Restart();
        return isSent;
    }

    public abstract Task<bool> SendRequest();

    public virtual async Task<bool> CancelRequest()
    {
        await Task.Yield();
        return true;
    }

    public virtual async Task<bool> StopRequest()
    {
        await Task.Yield();
        return true;
    }
}
