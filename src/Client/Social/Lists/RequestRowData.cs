namespace Client;

/// <summary>Data of a row about a request from another player.</summary>
public sealed class RequestRowData : BaseFriendData
{
    public RequestRowData(VLRequest request, VLPlayerReference sender, List<VLPlayerDescription>? descriptions, VLPlayerGame? game)
    {
        (FriendId, DisplayName, ShortId) = (sender.PlayerId, sender.DisplayName, sender.ShortId);
        (PlayerDescriptions, GameDetails, Avatar) = (descriptions, game, AvatarOf(game));
        (RequestTimeStamp, RequestType) = (request.TimeStamp, request.Type);
        (RequestSignature, DeeplinkJson) = (request.data.signature, request.data.dataAsJson);
    }

    public string FriendId { get; }
    public string DisplayName { get; }
    public string ShortId { get; }
    public List<VLPlayerDescription>? PlayerDescriptions { get; }
    public VLPlayerGame? GameDetails { get; }
    public long RequestTimeStamp { get; }
    public VLRequestType RequestType { get; }
    public string RequestSignature { get; }

    /// <summary>Link to the sender's room, for an invitation to a match.</summary>
    public string DeeplinkJson { get; }
}
