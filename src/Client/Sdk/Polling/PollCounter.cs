namespace Client;

/// <summary>Counts the seconds until a subscriber's next request is due.</summary>
sealed class PollCounter
{
    /// <summary>Seconds since the last request ended. Before the first request, seconds since the counting began.</summary>
    float tickCounter;

    /// <summary>Sends the request and returns its result, or returns false if it isn't due yet. The next interval starts when the request has ended.</summary>
    /// <param name="pollDuration">Seconds to add to the time since the last request.</param>
    public async Task<bool> TrySend(IPollRequestSubscriber subscriber, float pollDuration)
    {
        if (tickCounter < subscriber.PollRateInSeconds)
        {
            tickCounter += pollDuration;
            return false;
        }
        var result = await subscriber.SendRequest();
        tickCounter = 0;
        return result;
    }

    /// <summary>Returns true on the next turn of the main loop. For subscribers that have nothing to stop or cancel.</summary>
    public static async Task<bool> NothingToStop()
    {
        // Callers get the result only after this method has returned, as they would if there were something to stop.
        await Task.Yield();
        return true;
    }
}
