namespace Protocol.Rooms;

/// <summary>Who hosts the room.</summary>
public sealed class Host : Payload
{
    public string HostId = "";

    public Host()
    {
    }

    public Host(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("id", ref HostId);
}
