namespace Protocol.Rooms;

/// <summary>Reports a hit by the character of a disconnected player. The client that runs the bots of that player's squad sends it.</summary>
public sealed class BotBulletFire : Payload
{
    /// <summary>The player whose client reports the hit.</summary>
    public string playerId = "";
    /// <summary>The disconnected player whose character has hit the victim.</summary>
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
