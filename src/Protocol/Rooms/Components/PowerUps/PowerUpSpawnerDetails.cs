namespace Protocol.Rooms;

/// <summary>How many places for power-ups the map has.</summary>
public sealed class PowerUpSpawnerDetails : Payload
{
    public int numberOfSpawnPoints;

    public PowerUpSpawnerDetails()
    {
    }

    public PowerUpSpawnerDetails(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("nosp", ref numberOfSpawnPoints);
}
