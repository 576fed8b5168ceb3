namespace Protocol.Rooms;

/// <summary>Tells whether the game of a player is in the foreground.</summary>
public sealed class Active : Payload
{
    public bool IsActive;

    public Active()
    {
    }

    public Active(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("a", ref IsActive);
}
