/*
 * Draws one friend in a list where a friend can be picked, and reports the pick to the list.
 * SetData stores the friend and the list's options, fills in name, online status, trophies and
 * hero icon, and lets ShowState choose the look. Taps on the row and the avatar work from that
 * stored data. While the row is enabled, friend events redraw the name and online status, but not
 * the selection, so a changed selection needs another SetData.
 */
using System.Globalization;
using Client;
using Tarsel.Analytics;

namespace QZ.UI.Friends;

/// <summary>Row for a friend who can be picked. The options of the list decide whether it looks selected, loading or disabled.</summary>
public sealed class SelectableFriendCellView : BaseCellView
{
    [Field] Button rowBtn = null!;
    [Field] Node m_selectedState = null!, m_deselectedState = null!;
    /// <summary>
    /// A layout may leave these out. A disabled or loading row then just shows neither the selected
    /// nor the deselected node.
    /// </summary>
    [Field] Node? m_disabledState, m_lodingViewHolder;
    [Field] Button? m_avatarBtn;
    [Field] Image m_friendIcon = null!;
    [Field] Label m_friendNameText = null!;
    [Field] Label? trophyTxt;
    [Field] FriendOnlineStatus m_onlineState = null!;
    [Field] Node? m_notificationIcon;
    [Field] Label? m_notificationCount;

    /// <summary>Location and type for the analytics when the player opens a profile; empty to log nothing.</summary>
    [Field] string m_PlayerProfileViewUILocation = "", m_PlayerProfileViewUIType = "";

    /// <summary>
    /// Null until the first SetData; the tap and event handlers do nothing until then.
    /// </summary>
    FriendListRowData? rowData;
    FriendListViewArgs? mOptions;

    protected override void OnCreated()
    {
        // Reads the fields at the time of the tap, so after another SetData the row reports its
        // new friend, not the earlier one.
        rowBtn.Tapped += () =>
        {
            if (rowData != null) mOptions?.onFriendSelected(rowData.Friend);
        };
        if (m_avatarBtn != null) m_avatarBtn.Tapped += OnAvatarClicked;
    }

    protected override void OnEnabled()
    {
        // OnDisabled must remove the same handlers, or a row that is enabled again would handle an
        // event twice.
        GameActionManager.FriendActions.OnOnlineStateChanged += OnOnlineStateUpdated;
        GameActionManager.FriendActions.OnFriendUpdated += OnFriendUpdated;
    }

    protected override void OnDisabled()
    {
        GameActionManager.FriendActions.OnOnlineStateChanged -= OnOnlineStateUpdated;
        GameActionManager.FriendActions.OnFriendUpdated -= OnFriendUpdated;
    }

    public void SetData(FriendListRowData friend, FriendListViewArgs options)
    {
        SetData(friend);
        rowData = friend;
        mOptions = options;
        ShowName(friend);
        SetLevelInfo(friend);
        // Without game details or a hero manager, the hero is null and the icon is set with an
        // empty name.
        var hero = friend.Friend.gameDetails is { } game ? GameManager.GetInstance().HeroManager?.BuildPlayerHero(game) : null;
        IconManager.Instance.SetHeroIcon(m_friendIcon, hero?.Configuration.HeroName ?? "", isProfile: true);
        ShowState(friend.Friend, options);
    }

    /// <summary>
    /// Disabled wins over loading, and loading over selected, so just one of the four looks
    /// applies. A friend for whom both isRowDisabled and isRowLoading return true is shown as
    /// disabled only, and can't be tapped. A missing callback counts as false.
    /// </summary>
    void ShowState(VLFriend friend, FriendListViewArgs options)
    {
        bool isDisabled = options.isRowDisabled?.Invoke(friend) == true;
        bool isLoading = !isDisabled && options.isRowLoading?.Invoke(friend) == true;
        bool canInteract = !isDisabled && !isLoading;
        bool isSelected = canInteract && options.isFriendSelected(friend);
        m_disabledState?.Active = isDisabled;
        ShowOrHideLoadingView(isLoading);
        m_selectedState.Active = isSelected;
        SetDelseletedState(canInteract && !isSelected);
        SetRowAsInteractable(canInteract);
        // A selected row shows no badge. A disabled or loading row is never selected, so it keeps
        // its count.
        int notifications = isSelected ? 0 : options.notifications?.Invoke(friend) ?? 0;
        SetNotificationBadge(notifications);
    }

    void ShowName(FriendListRowData friend)
    {
        m_friendNameText.Text = Label.Escape(friend.DisplayName);
        m_onlineState.SetOnlineStatusInUI(shouldShow: true, friend.CurrOnlineStatus, friend.LastSeenTimeStamp);
    }

    /// <summary>Shows the friend's trophies.</summary>
    void SetLevelInfo(FriendListRowData friend) =>
        trophyTxt?.Text = new ProfileStats(friend.Friend.gameDetails).GetTrophies().ToString(CultureInfo.InvariantCulture);

    void ShowOrHideLoadingView(bool showLoading) => m_lodingViewHolder?.Active = showLoading;
    void SetDelseletedState(bool shouldShow) => m_deselectedState.Active = shouldShow;
    void SetRowAsInteractable(bool canInteract) => rowBtn.Enabled = canInteract;

    void SetNotificationBadge(int count)
    {
        m_notificationIcon?.Active = count > 0;
        m_notificationCount?.Text = count.ToString(CultureInfo.InvariantCulture);
    }

    void OnOnlineStateUpdated(string userId, OnlineStatus status, long lastSignIn, string statusMsg)
    {
        // The event is raised for other friends too, so the row picks out its own by id.
        if (rowData is not { } row || userId != row.FriendId) return;
        row.Friend.SetOnlineStatus(status, statusMsg);
        ShowName(row);
    }

    void OnFriendUpdated(VLFriend friend)
    {
        if (rowData is not { } row || friend.playerId != row.FriendId) return;
        // The row shows no avatar, but passes it on to the friend's profile.
        row.SetAvatar(friend.gameDetails);
        ShowName(row);
    }

    void OnAvatarClicked()
    {
        if (rowData is not { Friend: { } friend } row) return;
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(
            new PlayerProfileInfo(friend, isMyPlayer: false, row.Avatar, player: null, friend.gameDetails));
        // Both values are needed: with only one of them set, nothing is logged.
        if (m_PlayerProfileViewUILocation != "" && m_PlayerProfileViewUIType != "")
            QZGameAnalyticsDataHandler.LogUIInteractionEvent(
                uiAction: "Player_Profile", m_PlayerProfileViewUILocation, uiName: "Player_Profile", m_PlayerProfileViewUIType);
    }
}
