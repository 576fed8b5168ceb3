namespace Protocol.Rooms;

/// <summary>Point from which loot is thrown, in thousandths of a unit, and the direction of the throw in degrees.</summary>
public sealed class Center : Payload
{
    public int x;
    public int y;
    public int angle;

    public Center()
    {
    }

    public Center(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Int("x", ref x);
        fields.Int("y", ref y);
        fields.Int("an", ref angle);
    }
}
