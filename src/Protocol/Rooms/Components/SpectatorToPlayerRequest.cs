namespace Protocol.Rooms;

/// <summary>Request of a spectator to take part as a player.</summary>
public sealed class SpectatorToPlayerRequest : Payload
{
    public bool isReqSend;

    public SpectatorToPlayerRequest()
    {
    }

    public SpectatorToPlayerRequest(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("irs", ref isReqSend);
}
