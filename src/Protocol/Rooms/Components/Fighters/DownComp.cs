namespace Protocol.Rooms;

/// <summary>The player is knocked down and waits for help.</summary>
public sealed class DownComp : Payload
{
    public bool isDown;

    public DownComp()
    {
    }

    public DownComp(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("id", ref isDown);
}
