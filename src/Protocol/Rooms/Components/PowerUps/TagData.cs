namespace Protocol.Rooms;

/// <summary>A mark by which an actor is found.</summary>
public sealed class TagData : Payload
{
    public string tagId = "";

    public TagData()
    {
    }

    public TagData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("t", ref tagId);
}
