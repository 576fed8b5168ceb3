namespace Protocol.Rooms;

/// <summary>Effect of an active power-up: the speed of the player, or the number of magazines.</summary>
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
