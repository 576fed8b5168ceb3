namespace Protocol.Rooms;

/// <summary>There while, and after, a player was cut off.</summary>
public sealed class DisconnectedData : Payload
{
    public bool isDisconnected;

    public DisconnectedData()
    {
    }

    public DisconnectedData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("disc", ref isDisconnected);
}
