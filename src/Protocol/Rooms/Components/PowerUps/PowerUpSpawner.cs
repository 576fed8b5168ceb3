namespace Protocol.Rooms;

/// <summary>What lies at a place for power-ups; nothing when empty.</summary>
public sealed class PowerUpSpawner : Payload
{
    public string powerUpType = "";

    public PowerUpSpawner()
    {
    }

    public PowerUpSpawner(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("pwtyp", ref powerUpType);
}
