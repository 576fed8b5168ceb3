namespace Protocol.Rooms;

/// <summary>A hit by a character whose player is cut off.</summary>
public sealed class BotBulletFire : Payload
{
    public string playerId = "";
    public string killerId = "";
    public string victimId = "";

    public BotBulletFire()
    {
    }

    public BotBulletFire(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("pid", ref playerId);
        fields.Text("kid", ref killerId);
        fields.Text("vid", ref victimId);
    }
}
