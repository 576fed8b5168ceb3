namespace Protocol.Rooms;

/// <summary>The host asks for another event, map or lock of the room.</summary>
public sealed class UpdateSettings : Payload
{
    public string eventId = "";
    public string map = "";
    public bool LockRoom;

    /// <summary>Opens the room to everybody; there is no way back.</summary>
    public bool isPublic;

    public UpdateSettings()
    {
    }

    public UpdateSettings(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields)
    {
        fields.Text("eid", ref eventId);
        fields.Text("mp", ref map);
        fields.Bool("il", ref LockRoom);
        if (isPublic || !fields.IsWriting) fields.Bool("pub", ref isPublic);
    }
}
