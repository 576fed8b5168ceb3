namespace Protocol.Rooms;

/// <summary>The last hit that a player has taken: who fired, and the health that is left.</summary>
public sealed class BulletHitReceived : Payload
{
    public string kid = "";
    public int updatedHealth;

    public BulletHitReceived()
    {
    }

    public BulletHitReceived(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("ki", ref kid);
        fields.Int("uhl", ref updatedHealth);
    }
}
