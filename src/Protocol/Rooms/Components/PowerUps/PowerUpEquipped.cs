namespace Protocol.Rooms;

/// <summary>Tells whether a player holds a power-up.</summary>
public sealed class PowerUpEquipped : Payload
{
    public bool isPowerUpEquipped;

    public PowerUpEquipped()
    {
    }

    public PowerUpEquipped(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("ipe", ref isPowerUpEquipped);
}
