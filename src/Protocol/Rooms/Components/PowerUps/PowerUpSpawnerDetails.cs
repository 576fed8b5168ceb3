namespace Protocol.Rooms;

/// <summary>Number of spawn points for power-ups on the map. Our server doesn't send it.</summary>
public sealed class PowerUpSpawnerDetails : Payload
{
    public int numberOfSpawnPoints;

    public PowerUpSpawnerDetails()
    {
    }

    public PowerUpSpawnerDetails(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("nosp", ref numberOfSpawnPoints);
}
