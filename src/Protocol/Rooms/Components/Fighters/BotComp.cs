namespace Protocol.Rooms;

/// <summary>Marks a player that a client plays by itself.</summary>
public sealed class BotComp : Payload
{
    public bool isBot;

    public BotComp()
    {
    }

    public BotComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("isbot", ref isBot);
}
