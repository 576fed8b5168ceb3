namespace Protocol.Rooms;

/// <summary>Number of the seat that a player has in the room.</summary>
public sealed class PositionIndex : Payload
{
    public int Index;

    public PositionIndex()
    {
    }

    public PositionIndex(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("idx", ref Index);
}
