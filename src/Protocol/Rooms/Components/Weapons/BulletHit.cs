namespace Protocol.Rooms;

/// <summary>Whom a bullet hit.</summary>
public sealed class BulletHit : Payload
{
    public string vid = "";

    public BulletHit()
    {
    }

    public BulletHit(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("vi", ref vid);
}
