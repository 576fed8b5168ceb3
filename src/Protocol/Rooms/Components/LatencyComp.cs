namespace Protocol.Rooms;

/// <summary>Latency that the client of a player has measured, in milliseconds.</summary>
public sealed class LatencyComp : Payload
{
    public int Latency;

    public LatencyComp()
    {
    }

    public LatencyComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("l", ref Latency);
}
