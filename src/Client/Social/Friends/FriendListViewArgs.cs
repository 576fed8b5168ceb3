using Client;

namespace QZ.UI.Friends;

/// <summary>A friend was picked.</summary>
public delegate void SelectedFriendDelegate(VLFriend friend);

public delegate bool IsFriendSelectedDelegate(VLFriend friend);

/// <summary>What the host of a list of friends decides: their order, how each looks, and what a tap does.</summary>
public sealed record FriendListViewArgs(
    SelectedFriendDelegate onFriendSelected, IsFriendSelectedDelegate isFriendSelected, Comparison<VLFriend> sortFriend)
{
    /// <summary>Grey, because nothing can be done with him.</summary>
    public Func<VLFriend, bool>? isRowDisabled { get; init; }

    /// <summary>Something is under way for him.</summary>
    public Func<VLFriend, bool>? isRowLoading { get; init; }

    /// <summary>What waits from him.</summary>
    public Func<VLFriend, int>? notifications { get; init; }
    public Action<string>? onFriendAdded { get; init; }

    /// <summary>False keeps the order while the list is open, whoever comes or goes.</summary>
    public bool shouldRefreshList { get; init; } = true;
}
