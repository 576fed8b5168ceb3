namespace Client;

/// <summary>A new measurement of the way to the server and back, in milliseconds.</summary>
public sealed class LatencyMearsuredEvent : CoreEvent
{
    public int Latency;
}
