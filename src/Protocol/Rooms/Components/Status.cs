namespace Protocol.Rooms;

/// <summary>Status of a room or a match, the next status, and the id of the timer that runs until then.</summary>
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
