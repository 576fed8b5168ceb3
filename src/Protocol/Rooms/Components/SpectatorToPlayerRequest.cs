namespace Protocol.Rooms;

/// <summary>A spectator wants to play.</summary>
public sealed class SpectatorToPlayerRequest : Payload
{
    public bool isReqSend;

    public SpectatorToPlayerRequest()
    {
    }

    public SpectatorToPlayerRequest(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Bool("irs", ref isReqSend);
}
