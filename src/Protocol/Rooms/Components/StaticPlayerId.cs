namespace Protocol.Rooms;

/// <summary>The small number of a player in its room.</summary>
public sealed class StaticPlayerId : Payload
{
    public short playerId;

    public StaticPlayerId()
    {
    }

    public StaticPlayerId(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Short("spid", ref playerId);
}
