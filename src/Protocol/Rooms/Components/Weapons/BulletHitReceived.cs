namespace Protocol.Rooms;

/// <summary>The last bullet that has hit a player: who fired it, and the health that the player had left.</summary>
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
