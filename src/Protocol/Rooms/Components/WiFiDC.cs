namespace Protocol.Rooms;

/// <summary>A player tells that the network went away.</summary>
public sealed class WiFiDC : Payload
{
    public bool wiFiDC;

    public WiFiDC()
    {
    }

    public WiFiDC(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("wfdc", ref wiFiDC);
}
