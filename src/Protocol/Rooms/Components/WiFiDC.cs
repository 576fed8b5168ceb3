namespace Protocol.Rooms;

/// <summary>Tells whether the client of a player has lost its network. Not in use: no client sends it.</summary>
public sealed class WiFiDC : Payload
{
    public bool wiFiDC;

    public WiFiDC()
    {
    }

    public WiFiDC(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("wfdc", ref wiFiDC);
}
