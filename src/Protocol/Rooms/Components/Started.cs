namespace Protocol.Rooms;

/// <summary>The host wants to start.</summary>
public sealed class Started : Payload
{
    public bool IsStarted;

    public Started()
    {
    }

    public Started(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("igs", ref IsStarted);
}
