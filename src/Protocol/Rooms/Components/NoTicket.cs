namespace Protocol.Rooms;

/// <summary>He waits here, but the fee of what the room plays does not lie in his purse.</summary>
public sealed class NoTicket : Payload
{
    public NoTicket()
    {
    }

    public NoTicket(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
    }
}
