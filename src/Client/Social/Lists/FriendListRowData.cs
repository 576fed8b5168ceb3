namespace Client;

/// <summary>A friend, or somebody who was found or met.</summary>
public sealed class FriendListRowData : BaseFriendData
{
    public FriendListRowData(VLFriend friend, int sectionIndex)
    {
        (Friend, SectionIndex) = (friend, sectionIndex);
        SetAvatar(friend.gameDetails);
    }

    public FriendListRowData(VLPlayerReference reference) : this(VLFriend.GetFriendFromPlayerReference(reference), 0)
    {
        Friend.shortId = reference.ShortId;
        GameDetails = reference.PlayerGame;
    }

    public VLFriend Friend { get; }

    /// <summary>Chosen in a list from which one friend is picked.</summary>
    public bool IsSelected;

    /// <summary>The first whose lobby is open: his button stands out.</summary>
    public bool IsBestToJoin;

    /// <summary>Friends in common, once the server has told.</summary>
    public List<VLPlayerDescription>? PlayerDescription;
    public VLPlayerGame? GameDetails;

    public bool IsFriend => Friend.IsFriend;
    public string FriendId => Friend.playerId;
    public string DisplayName => Friend.displayName;
    public OnlineStatus CurrOnlineStatus => Friend.CurrOnlineStatus;
    public long LastSeenTimeStamp => Friend.LastSignInTime;

    public void SetAvatar(VLPlayerGame? game) => Avatar = AvatarOf(game) ?? Avatar;
}
