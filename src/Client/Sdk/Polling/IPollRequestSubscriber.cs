namespace Client;

/// <summary>Something that sends a request to the server at regular intervals.</summary>
public interface IPollRequestSubscriber
{
    bool IsRequestInProgress { get; }

    /// <summary>True if requests are only sent while <see cref="IPollAllowFetchHandler"/> allows it.</summary>
    bool ShouldCheckAllowStatus { get; }
    float PollRateInSeconds { get; }
    Task<bool> TrySendRequest(float pollDuration);
    Task<bool> SendRequest();
    Task<bool> StopRequest();
    Task<bool> CancelRequest();
}
