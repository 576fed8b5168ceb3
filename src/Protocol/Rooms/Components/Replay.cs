namespace Protocol.Rooms;

/// <summary>Tells whether a player wants another match.</summary>
public sealed class Replay : Payload
{
    public bool IsReplay;

    public Replay()
    {
    }

    public Replay(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("r", ref IsReplay);
}
