namespace Protocol.Rooms;

/// <summary>Tells whether a player is playing, has finished, has left or is a spectator.</summary>
public sealed class PlayerStatus : Payload
{
    public PlayerInGameStatus PlayerInGameStatus;

    public PlayerStatus()
    {
    }

    public PlayerStatus(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Enum("sts", ref PlayerInGameStatus);
}
