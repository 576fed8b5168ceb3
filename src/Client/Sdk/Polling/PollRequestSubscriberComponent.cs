namespace Client;

/// <summary>A subscriber that lives on a node and ends with it.</summary>
public abstract class PollRequestSubscriberComponent : Component, IPollRequestSubscriber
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

    protected override void OnDestroyed() => PollRequestManager.GetInstance().UnRegister(this);
}
