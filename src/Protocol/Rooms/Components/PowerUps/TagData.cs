namespace Protocol.Rooms;

/// <summary>
/// Tag of a dropped power-up. It tells clients how the power-up flies to its position. For an air drop, the tag is the name of that position.
/// </summary>
public sealed class TagData : Payload
{
    public string tagId = "";

    public TagData()
    {
    }

    public TagData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("t", ref tagId);
}
