namespace Protocol.Rooms;

/// <summary>A player brings a spectator into the match.</summary>
public sealed class JoinFriendRequest : Payload
{
    public string playerId = "";

    public JoinFriendRequest()
    {
    }

    public JoinFriendRequest(KeyValues sfsObj) => Read(sfsObj);

    protected override void Walk(Fields fields) => fields.Text("pid", ref playerId);
}
