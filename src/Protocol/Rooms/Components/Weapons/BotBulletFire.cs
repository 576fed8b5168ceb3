namespace Protocol.Rooms;

/// <summary>Reports a hit by the character of a disconnected player, which another player's client moves.</summary>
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
