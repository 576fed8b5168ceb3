namespace Protocol.Rooms;

/// <summary>What an active power-up gives.</summary>
public sealed class PowerUpData : Payload
{
    public float speedLevel;
    public int ammoCount;

    public PowerUpData()
    {
    }

    public PowerUpData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Float("sl", ref speedLevel);
        fields.Int("ac", ref ammoCount);
    }
}
