namespace Protocol.Rooms;

/// <summary>Request of the host to change the room's event or map, to lock or unlock the room, or to make it public.</summary>
public sealed class UpdateSettings : Payload
{
    public string eventId = "";
    public string map = "";
    public bool LockRoom;

    /// <summary>Makes the room public. This can't be undone.</summary>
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
        // Only sent if true: a request can't make the room private again.
        if (isPublic || !fields.IsWriting) fields.Bool("pub", ref isPublic);
    }
}
