namespace Protocol.Rooms;

/// <summary>
/// Tells whether a player is disconnected. After a rejoin during a match, the component stays with the value false, so that the client knows about the rejoin.
/// </summary>
public sealed class DisconnectedData : Payload
{
    public bool isDisconnected;

    public DisconnectedData()
    {
    }

    public DisconnectedData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("disc", ref isDisconnected);
}
