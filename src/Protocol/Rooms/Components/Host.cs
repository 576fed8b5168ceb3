namespace Protocol.Rooms;

/// <summary>Who hosts the room.</summary>
public sealed class Host : Payload
{
    public string HostId = "";

    /// <summary>He leads only until their leader is back, and puts nobody out.</summary>
    public bool StandsIn;

    public Host()
    {
    }

    public Host(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("id", ref HostId);
        fields.Bool("si", ref StandsIn);
    }
}
