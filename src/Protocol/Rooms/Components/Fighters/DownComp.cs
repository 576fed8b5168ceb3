namespace Protocol.Rooms;

/// <summary>Tells whether a player is down and can be revived.</summary>
public sealed class DownComp : Payload
{
    public bool isDown;

    public DownComp()
    {
    }

    public DownComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("id", ref isDown);
}
