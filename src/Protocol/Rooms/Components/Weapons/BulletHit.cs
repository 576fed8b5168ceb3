namespace Protocol.Rooms;

/// <summary>Reports a hit: the victim, and the weapon from which the bullet came.</summary>
public sealed class BulletHit : Payload
{
    public string vid = "";
    public string WeaponId = "";

    public BulletHit()
    {
    }

    public BulletHit(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("vi", ref vid);
        fields.Text("wpid", ref WeaponId);
    }
}
