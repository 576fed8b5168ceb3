namespace Protocol.Rooms;

/// <summary>
/// Tag of a dropped power-up. For loot, the tag names the kind of source, which determines how far the power-up flies. For an air drop, the tag is the name of
/// the position on the map.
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
