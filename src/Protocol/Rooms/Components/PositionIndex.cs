namespace Protocol.Rooms;

/// <summary>The seat of a player.</summary>
public sealed class PositionIndex : Payload
{
    public int Index;

    public PositionIndex()
    {
    }

    public PositionIndex(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Int("idx", ref Index);
}
