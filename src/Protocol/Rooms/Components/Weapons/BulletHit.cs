namespace Protocol.Rooms;

/// <summary>Whom a bullet hit, and the weapon that it came from.</summary>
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
