namespace Protocol.Rooms;

/// <summary>Tells whether a player is disconnected. Missing before the first time; during a match, it stays after the player has returned.</summary>
public sealed class DisconnectedData : Payload
{
    public bool isDisconnected;

    public DisconnectedData()
    {
    }

    public DisconnectedData(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("disc", ref isDisconnected);
}
