namespace Client;

/// <summary>Something that sends a request to the server at regular intervals.</summary>
public interface IPollRequestSubscriber
{
    bool IsRequestInProgress { get; }

    /// <summary>True if requests are only sent while <see cref="IPollAllowFetchHandler"/> allows it.</summary>
    bool ShouldCheckAllowStatus { get; }
    float PollRateInSeconds { get; }

    /// <summary>Sends the request if it is due. Returns false if it isn't.</summary>
    /// <param name="pollDuration">Seconds to add to the time since the last request.</param>
    Task<bool> TrySendRequest(float pollDuration);
    Task<bool> SendRequest();

    /// <summary>Not in use.</summary>
    Task<bool> StopRequest();

    /// <summary>Not in use.</summary>
    Task<bool> CancelRequest();
}
