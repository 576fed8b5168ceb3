namespace Protocol.Rooms;

/// <summary>Whether a player plays, has left or watches.</summary>
public sealed class PlayerStatus : Payload
{
    public PlayerInGameStatus PlayerInGameStatus;

    public PlayerStatus()
    {
    }

    public PlayerStatus(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Enum("sts", ref PlayerInGameStatus);
}
