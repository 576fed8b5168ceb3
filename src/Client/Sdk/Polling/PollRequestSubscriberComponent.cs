namespace Client;

/// <summary>Base class for a component that sends a request at regular intervals until its node is destroyed.</summary>
public abstract class PollRequestSubscriberComponent : Component, IPollRequestSubscriber
{
    readonly PollCounter mCounter = new();

    public virtual bool ShouldCheckAllowStatus => false;
    public abstract bool IsRequestInProgress { get; }
    public abstract float PollRateInSeconds { get; }

    public virtual Task<bool> TrySendRequest(float pollDuration) => mCounter.TrySend(this, pollDuration);

    public abstract Task<bool> SendRequest();

    public virtual Task<bool> CancelRequest() => PollCounter.NothingToStop();

    public virtual Task<bool> StopRequest() => PollCounter.NothingToStop();

    protected override void OnDestroyed() => PollRequestManager.GetInstance().UnRegister(this);
}
