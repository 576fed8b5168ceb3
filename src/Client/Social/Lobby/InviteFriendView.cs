using System.Collections;
using Client;
using Protocol.Rooms;
using QZ.UI.Friends;
using QZ_MiniTasks;
using Tarsel.Core;

namespace QZ.UI;

/// <summary>Popup to invite friends to the lobby, with tabs for the players and spectators who are already there.</summary>
public sealed class InviteFriendView : LobbySidePopUp
{
    const int kFriendsTab = 0, kLobbyTab = 1, kSpectatorsTab = 2;

    static readonly string[] sTabs = ["FRIENDS", "LOBBY", "SPECTATORS"];

    [Field] Button mBack = null!;
    [Field] TabGroup m_tabGroup = null!;
    [Field] FriendListWithFilterView m_friendListView = null!;

    /// <summary>Friends invited in this popup, by id. The value is true if they were added as a friend after the invitation.</summary>
    readonly Dictionary<string, bool> inviteFriendDict = [];
    readonly HashSet<string> mSending = [];
    VLDeeplinkData? inviteDeeplinkData;

    /// <summary>Called with the invited friends when the popup closes.</summary>
    Action<Dictionary<string, bool>>? getFriendRequestDict;
    bool mCanInviteFriendsToLobby;

    static string RoomCode => GameDataExtensions.GetRoomCode(Game.GameData);

    /// <param name="link">Link to the room; null for the room that the player is in.</param>
    /// <param name="requests">Called with the invited friends when the popup closes.</param>
    public static void Open(VLDeeplinkData? link, bool canInvite, SlideDirection from, Action<Dictionary<string, bool>>? requests) =>
        UIManager.Instance.QueuePush(ScreenId.FriendInviteViewId,
            new() { ["dplnk"] = link, ["canInvite"] = canInvite, ["animdir"] = from, ["frndmapdel"] = requests });

    public override void OnSetup() => mBack.Tapped += Hide;

    public override void OnPush(Data data)
    {
        PushFinished();
        inviteDeeplinkData = data.Get<VLDeeplinkData>("dplnk") ?? Game.GetMatchRequestDeeplinkData();
        mCanInviteFriendsToLobby = data.Get<bool>("canInvite");
        getFriendRequestDict = data.Get<Action<Dictionary<string, bool>>>("frndmapdel");
        SetAnimComponent(data.Get<SlideDirection>("animdir"));
        QZ_GameEventHandler.Instance().OnFriendsScreenOpened?.Invoke();
        Show();
        m_friendListView.Init(new(OnFriendSelected, IsFriendSelected, FriendChatUtil.SortFriendsBasedOnOnlineStatus)
        {
            isRowDisabled = IsRowDisabled,
            isRowLoading = friend => mSending.Contains(friend.playerId),
            onFriendAdded = OnFriendAdded,
        });
        Run(Begin());
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
        getFriendRequestDict?.Invoke(inviteFriendDict);
    }

    /// <summary>Attaches the panel to the edge of the screen from which it slides in.</summary>
    void SetAnimComponent(SlideDirection direction)
    {
        mComesFromRight = direction == SlideDirection.RightToLeft;
        Rect panel = m_screenRect.Rect!, back = mBack.Rect;
        float side = mComesFromRight ? 1 : 0;
        panel.AnchorMin = new(side, 0);
        panel.AnchorMax = new(side, 1);
        panel.Pivot = new(side, 0.5f);
        // The back button is beside the panel, towards the middle of the screen.
        back.AnchorMin = new(1 - side, 1);
        back.AnchorMax = new(1 - side, 1);
        float distance = MathF.Abs(back.Position.X);
        back.Position = back.Position with { X = mComesFromRight ? -distance : distance };
    }

    /// <summary>Sets the tabs up once they have registered with their group, which they do in their first frame.</summary>
    IEnumerator Begin()
    {
        while (m_tabGroup.GetTabCount() == 0) yield return null;
        // By now, at least one tab has registered. A frame later, all have.
        yield return null;
        for (int i = 0; i < sTabs.Length; i++) m_tabGroup.GetTabButtonList()[i].SetTabText(ScriptLocalization.Get(sTabs[i]));
        if (!mCanInviteFriendsToLobby) m_tabGroup.HideTabAtIndex(kFriendsTab);
        if (!CanSeeSpectators()) m_tabGroup.HideTabAtIndex(kSpectatorsTab);
        // Opens the tab anew, even if it is selected already.
        m_tabGroup.ResetTab();
        m_tabGroup.SelectTab(mCanInviteFriendsToLobby ? kFriendsTab : kLobbyTab);
    }

    /// <summary>Whether to list the spectators. In a locked private room, most can't take a seat by themselves, but the host can give them one here.</summary>
    static bool CanSeeSpectators() => VelMora.StreamerModeManager.Instance.LockLobby && !Game.IsPublic() && Game.GameData.IsHost();

    static bool IsFriendSelected(VLFriend friend) => FriendChatUtil.IsMatchRequestAlreadySentTo(friend.playerId, RoomCode);

    static bool IsRowDisabled(VLFriend friend) => RoomInvitation.IsHere(friend.playerId);

    void OnFriendSelected(VLFriend friend)
    {
        if (IsFriendSelected(friend) || inviteDeeplinkData is not { } link) return;
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        bool isBeingSent = !mSending.Add(friend.playerId);
        if (isBeingSent) return;
        QZ_SoundManager.Instance.PlayAudioClip("Card_Flip");
        m_friendListView.RefreshRows();
        RoomInvitation.Send(friend, link, isSent =>
        {
            mSending.Remove(friend.playerId);
            if (isSent) inviteFriendDict[friend.playerId] = false;
            else QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
            if (this.IsAlive()) m_friendListView.RefreshRows();
        });
    }

    void OnFriendAdded(string friendId)
    {
        if (inviteFriendDict.ContainsKey(friendId)) inviteFriendDict[friendId] = true;
    }

    /// <summary>Updates the rows in the next frame. By then the request is gone, and a friend who has declined can be invited again.</summary>
    void OnRequestResponseReceived(VLRequest request, bool didAccept) => Schedule(m_friendListView.RefreshRows, after: 0);
}
