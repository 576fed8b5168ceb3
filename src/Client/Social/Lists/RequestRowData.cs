/*
 * Copies what a row needs from a request, its sender and the sender's game data once, on
 * construction; the properties declared here have no setter, so changed data needs a new row.
 */
namespace Client;

/// <summary>Data of a row about a request from another player.</summary>
public sealed class RequestRowData : BaseFriendData
{
    /// <summary>
    /// Descriptions and game may be null, but request.data may not, since its signature and link
    /// are read without a check.
    /// </summary>
    public RequestRowData(VLRequest request, VLPlayerReference sender, List<VLPlayerDescription>? descriptions, VLPlayerGame? game)
    {
        FriendId = sender.PlayerId;
        DisplayName = sender.DisplayName;
        ShortId = sender.ShortId;
        PlayerDescriptions = descriptions;
        GameDetails = game;
        // Stays null if the game or its equipped items are missing.
        Avatar = AvatarOf(game);
        RequestTimeStamp = request.TimeStamp;
        RequestType = request.Type;
        RequestSignature = request.data.signature;
        DeeplinkJson = request.data.dataAsJson;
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
