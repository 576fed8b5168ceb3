namespace Protocol.Rooms;

/// <summary>Type of the power-up at a spawn point; empty if there is none.</summary>
public sealed class PowerUpSpawner : Payload
{
    public string powerUpType = "";

    public PowerUpSpawner()
    {
    }

    public PowerUpSpawner(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("pwtyp", ref powerUpType);
}
