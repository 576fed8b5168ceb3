namespace Protocol.Rooms;

/// <summary>Where a room or a mode stands, what comes next and which timer runs until then.</summary>
public sealed class Status : Payload
{
    public string CurrentStatus = "";
    public string NextStatus = "";
    public string TimerId = "";

    public Status()
    {
    }

    public Status(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("cs", ref CurrentStatus);
        fields.Text("ns", ref NextStatus);
        fields.Text("tid", ref TimerId);
    }
}
