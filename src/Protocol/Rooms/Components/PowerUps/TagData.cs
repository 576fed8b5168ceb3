namespace Protocol.Rooms;

/// <summary>Tag of an actor. On a dropped power-up, it tells clients how the power-up flies to its position or, for an air drop, names that position.</summary>
public sealed class TagData : Payload
{
    public string tagId = "";

    public TagData()
    {
    }

    public TagData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("t", ref tagId);
}
