namespace Client;

/// <summary>Something that asks the server again and again.</summary>
public interface IPollRequestSubscriber
{
    bool IsRequestInProgress { get; }

    /// <summary>True: only while the game allows fetching.</summary>
    bool ShouldCheckAllowStatus { get; }
    float PollRateInSeconds { get; }
    Task<bool> TrySendRequest(float pollDuration);
    Task<bool> SendRequest();
    Task<bool> StopRequest();
    Task<bool> CancelRequest();
}
