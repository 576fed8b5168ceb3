namespace Client;

/// <summary>Counts the ticks until a subscriber's next request is due.</summary>
struct PollCounter
{
    float tickCounter;

    public bool IsDue(float pollDuration, float rate)
    {
        if (tickCounter >= rate)
            return true;
        tickCounter += pollDuration;
        return false;
    }

    public void Restart() => tickCounter = 0;
}
