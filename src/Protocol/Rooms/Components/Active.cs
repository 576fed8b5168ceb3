namespace Protocol.Rooms;

/// <summary>Tells whether a player has the game open. False while it is minimised.</summary>
public sealed class Active : Payload
{
    public bool IsActive;

    public Active()
    {
    }

    public Active(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("a", ref IsActive);
}
