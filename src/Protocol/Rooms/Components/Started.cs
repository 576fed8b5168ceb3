namespace Protocol.Rooms;

/// <summary>Tells whether the host has started the match.</summary>
public sealed class Started : Payload
{
    public bool IsStarted;

    public Started()
    {
    }

    public Started(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("igs", ref IsStarted);
}
