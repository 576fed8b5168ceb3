namespace Client;

/// <summary>The round-trip time to the server has been measured, in milliseconds.</summary>
public sealed class LatencyMearsuredEvent : CoreEvent
{
    public int Latency;
}
