namespace Protocol.Rooms;

/// <summary>Tells whether a player is a bot.</summary>
public sealed class BotComp : Payload
{
    public bool isBot;

    public BotComp()
    {
    }

    public BotComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("isbot", ref isBot);
}
