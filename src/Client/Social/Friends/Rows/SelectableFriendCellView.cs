using System.Globalization;
using Client;

namespace QZ.UI.Friends;

/// <summary>A friend in a list from which one is picked. Its host says how he looks: picked or not, under way, or out of the question.</summary>
public sealed class SelectableFriendCellView : BaseCellView
{
    [Field] Button rowBtn = null!;
    [Field] Node m_selectedState = null!, m_deselectedState = null!;
    [Field] Node? m_disabledState, m_lodingViewHolder;
    [Field] Button? m_avatarBtn;
    [Field] Image m_friendIcon = null!;
    [Field] Label m_friendNameText = null!;
    [Field] Label? trophyTxt;
    [Field] FriendOnlineStatus m_onlineState = null!;
    [Field] Node? m_notificationIcon;
    [Field] Label? m_notificationCount;

    FriendListRowData? rowData;
    FriendListViewArgs? mHost;

    protected override void OnCreated()
    {
        rowBtn.Tapped += () =>
        {
            if (rowData != null) mHost?.onFriendSelected(rowData.Friend);
        };
        if (m_avatarBtn != null) m_avatarBtn.Tapped += OnAvatarClicked;
    }

    protected override void OnEnabled() => GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateUpdated;
    protected override void OnDisabled() => GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateUpdated;

    public void SetData(FriendListRowData friend, FriendListViewArgs host)
    {
        SetData(friend);
        (rowData, mHost) = (friend, host);
        m_friendNameText.Text = Label.Escape(friend.DisplayName);
        m_onlineState.SetOnlineStatusInUI(true, friend.CurrOnlineStatus, friend.LastSeenTimeStamp);
        trophyTxt?.Text = new ProfileStats(friend.Friend.gameDetails).GetTrophies().ToString(CultureInfo.InvariantCulture);
        var hero = friend.Friend.gameDetails is { } game ? GameManager.GetInstance().HeroManager?.BuildPlayerHero(game) : null;
        IconManager.Instance.SetHeroIcon(m_friendIcon, hero?.Configuration.HeroName ?? "", true);
        ShowState(friend.Friend, host);
    }

    void ShowState(VLFriend friend, FriendListViewArgs host)
    {
        bool isDisabled = host.isRowDisabled?.Invoke(friend) == true, isLoading = !isDisabled && host.isRowLoading?.Invoke(friend) == true;
        bool isSelected = !isDisabled && !isLoading && host.isFriendSelected(friend);
        m_disabledState?.Active = isDisabled;
        m_lodingViewHolder?.Active = isLoading;
        m_selectedState.Active = isSelected;
        m_deselectedState.Active = !isDisabled && !isLoading && !isSelected;
        rowBtn.Enabled = !isDisabled && !isLoading;
        int waiting = isSelected ? 0 : host.notifications?.Invoke(friend) ?? 0;
        m_notificationIcon?.Active = waiting > 0;
        m_notificationCount?.Text = waiting.ToString(CultureInfo.InvariantCulture);
    }

    void OnOnlineStateUpdated(string userId, OnlineStatus status, long lastSignIn, string statusMsg)
    {
        if (rowData is { } friend && userId == friend.FriendId) m_onlineState.SetOnlineStatusInUI(true, status, friend.LastSeenTimeStamp);
    }

    void OnAvatarClicked()
    {
        if (rowData is not { Friend: { } friend } row) return;
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(friend, false, row.Avatar, null, friend.gameDetails));
    }
}
