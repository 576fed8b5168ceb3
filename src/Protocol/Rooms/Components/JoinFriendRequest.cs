namespace Protocol.Rooms;

/// <summary>Request of the host to let a spectator take part as a player.</summary>
public sealed class JoinFriendRequest : Payload
{
    public string playerId = "";

    public JoinFriendRequest()
    {
    }

    public JoinFriendRequest(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("pid", ref playerId);
}
