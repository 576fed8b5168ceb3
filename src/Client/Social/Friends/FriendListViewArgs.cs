using Client;

namespace QZ.UI.Friends;

/// <summary>Called with the friend whose row was tapped.</summary>
public delegate void SelectedFriendDelegate(VLFriend friend);

public delegate bool IsFriendSelectedDelegate(VLFriend friend);

/// <summary>Options for a list of friends: order, look of the rows, and what a tap does.</summary>
public sealed record FriendListViewArgs(
    SelectedFriendDelegate onFriendSelected, IsFriendSelectedDelegate isFriendSelected, Comparison<VLFriend> sortFriend)
{
    /// <summary>Whether the friend's row is greyed out and can't be tapped.</summary>
    public Func<VLFriend, bool>? isRowDisabled { get; init; }

    /// <summary>Whether the friend's row shows that a request is in progress.</summary>
    public Func<VLFriend, bool>? isRowLoading { get; init; }

    /// <summary>Number on the badge of the friend's row.</summary>
    public Func<VLFriend, int>? notifications { get; init; }

    /// <summary>Called with the account id of each new friend.</summary>
    public Action<string>? onFriendAdded { get; init; }

    /// <summary>False if the list isn't reloaded when friends are removed or their status changes. The rows still show the new status.</summary>
    public bool shouldRefreshList { get; init; } = true;
}
