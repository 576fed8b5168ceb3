namespace Protocol.Rooms;

/// <summary>
/// Tells whether a player is disconnected. If the player rejoins a running match, it stays and is false, so that their client knows about the rejoin.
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
