namespace Client;

/// <summary>Data of a row about a friend, or about a player who was searched for or met.</summary>
public sealed class FriendListRowData : BaseFriendData
{
    public FriendListRowData(VLFriend friend, int sectionIndex)
    {
        Friend = friend;
        SectionIndex = sectionIndex;
        SetAvatar(friend.gameDetails);
    }

    public FriendListRowData(VLPlayerReference reference) : this(VLFriend.GetFriendFromPlayerReference(reference), sectionIndex: 0)
    {
        Friend.shortId = reference.ShortId;
        GameDetails = reference.PlayerGame;
    }

    public VLFriend Friend { get; }

    /// <summary>True if the friend is selected. Not in use: <see cref="QZ.UI.Friends.FriendListViewArgs"/> decides that.</summary>
    public bool IsSelected;

    /// <summary>True for the first friend whose lobby the player can join. Their join button stands out.</summary>
    public bool IsBestToJoin;

    /// <summary>What the local player has in common with this player, such as mutual friends; null if it hasn't been fetched.</summary>
    public List<VLPlayerDescription>? PlayerDescription;
    public VLPlayerGame? GameDetails;

    public bool IsFriend => Friend.IsFriend;
    public string FriendId => Friend.playerId;
    public string DisplayName => Friend.displayName;
    public OnlineStatus CurrOnlineStatus => Friend.CurrOnlineStatus;
    public long LastSeenTimeStamp => Friend.LastSignInTime;

    public void SetAvatar(VLPlayerGame? game) => Avatar = AvatarOf(game) ?? Avatar;
}
