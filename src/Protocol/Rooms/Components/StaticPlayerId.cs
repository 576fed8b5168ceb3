namespace Protocol.Rooms;

/// <summary>Number of a player within the room. Our server doesn't send it.</summary>
public sealed class StaticPlayerId : Payload
{
    public short playerId;

    public StaticPlayerId()
    {
    }

    public StaticPlayerId(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Short("spid", ref playerId);
}
