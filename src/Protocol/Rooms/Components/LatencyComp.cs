namespace Protocol.Rooms;

/// <summary>The round trip that a player measures.</summary>
public sealed class LatencyComp : Payload
{
    public int Latency;

    public LatencyComp()
    {
    }

    public LatencyComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("l", ref Latency);
}
