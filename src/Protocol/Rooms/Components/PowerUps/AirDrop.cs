namespace Protocol.Rooms;

/// <summary>Tells whether a power-up was dropped from the air.</summary>
public sealed class AirDrop : Payload
{
    public bool IsAirDrop;

    public AirDrop()
    {
    }

    public AirDrop(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ia", ref IsAirDrop);
}
