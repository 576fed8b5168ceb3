namespace Protocol.Rooms;

/// <summary>Tells whether a player was the best one of the match.</summary>
public sealed class PlayerMVP : Payload
{
    public bool isMVP;

    public PlayerMVP()
    {
    }

    public PlayerMVP(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("im", ref isMVP);
}
