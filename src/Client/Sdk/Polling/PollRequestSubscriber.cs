namespace Client;

/// <summary>Base class for a subscriber that sends a request at regular intervals until it is disposed of.</summary>
public abstract class PollRequestSubscriber : IPollRequestSubscriber, IDisposable
{
    readonly PollCounter mCounter = new();

    public virtual bool ShouldCheckAllowStatus => false;
    public abstract bool IsRequestInProgress { get; }
    public abstract float PollRateInSeconds { get; }

    /// <summary>Sends the request if it is due.</summary>
    /// <param name="pollDuration">Seconds to add to the time since the last request.</param>
    public virtual Task<bool> TrySendRequest(float pollDuration) => mCounter.TrySend(this, pollDuration);

    public abstract Task<bool> SendRequest();

    public virtual Task<bool> CancelRequest() => PollCounter.NothingToStop();

    public virtual Task<bool> StopRequest() => PollCounter.NothingToStop();

    public virtual void Dispose() => PollRequestManager.GetInstance().UnRegister(this);
}
