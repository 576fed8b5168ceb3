namespace Client;

/// <summary>Counts the ticks until a subscriber's next request is due.</summary>
sealed class PollCounter
{
    float tickCounter;

    /// <summary>Sends once the period has passed, and counts anew from the answer.</summary>
    public async Task<bool> TrySend(IPollRequestSubscriber subscriber, float pollDuration)
    {
        if (tickCounter < subscriber.PollRateInSeconds)
        {
            tickCounter += pollDuration;
            return false;
        }
        var isSent = await subscriber.SendRequest();
        tickCounter = 0;
        return isSent;
    }

    /// <summary>The answer of a subscriber that has nothing to stop.</summary>
    public static async Task<bool> Done()
    {
        await Task.Yield();
        return true;
    }
}
