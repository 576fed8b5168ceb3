namespace Protocol.Rooms;

/// <summary>Marks a player in the lobby who can't pay the entry fee of the next match.</summary>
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
