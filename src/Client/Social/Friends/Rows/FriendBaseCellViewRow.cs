/*
 * Draws what the rows for friends, other players and friend requests have in common, and handles
 * taps on the poke, lobby, info and picture buttons. A derived row sets playerGame, calls SetData
 * to store the row and the player's id, and then calls SetRowDetails or SetRequestRowDetails to
 * fill in the texts and the room. Those steps depend on that order, since the hero, the trophies
 * and the buttons are looked up through mPlayerId, playerGame and mPlayerAvatar. A row can be
 * given another player while a request is running, so callbacks work with an id that was saved
 * before.
 */
using System.Globalization;
using Client;
using Engine;
using Protocol.Rooms.Classic;
using QZ.UI;
using Tarsel.Analytics;
using Tarsel.Core;

namespace VelMora.UI;

/// <summary>Base class for rows about another player: name, picture, online status, and buttons to poke the player or join their lobby.</summary>
public abstract class FriendBaseCellViewRow : BaseCellView
{
    const int kMaxMutualFriends = 100;
    const float kNotePadding = 26, kMaxNoteWidth = 372;

    [Field] Label m_friendNameText = null!;
    [Field] Node m_BasicDetailHolder = null!;
    [Field] Label m_playerIdText = null!;
    [Field] Label m_lvlTxt = null!;
    [Field] Image m_friendIcon = null!;
    [Field] Image m_avatarFrame = null!;
    [Field] Button m_friendInfoBtn = null!;
    [Field] Button m_avatarBtn = null!;
    [Field] Button pingBtn = null!;

    /// <summary>Shown in place of the poke button for a while after a poke.</summary>
    [Field] Node mStatusBtn = null!;
    [Field] Button m_LobbyJoinBtn = null!;
    [Field] FriendOnlineStatus OnlineState = null!;
    [Field] Node m_newBadgeHolder = null!;
    [Field] Label m_rowDesc = null!;

    /// <summary>Background of the description, which keeps it readable in front of a dark room.</summary>
    [Field] Panel mNote = null!;
    [Field] Node m_MutualFriendHolder = null!;
    [Field] Label m_mutualFriendCount = null!;
    [Field] Label m_mutualFriendText = null!;
    [Field] protected FriendRoom mRoom = null!;

    protected string mPlayerId = "";
    protected Avatar? mPlayerAvatar;
    /// <summary>
    /// Set by the derived row before it draws anything, because the hero, the picture frame and the
    /// trophies are taken from it.
    /// </summary>
    protected VLPlayerGame? playerGame;
    /// <summary>
    /// Player whose room was drawn last. Differs from mPlayerId between SetData and the next
    /// ShowFigure if the row has changed players.
    /// </summary>
    string mShownPlayer = "";

    protected VLFriend? KnownFriend => VLFriendManager.Instance.GetOstraFriendWithId(mPlayerId);

    /// <summary>
    /// Built anew on each read. The game details come first; without them the hero is built from
    /// the avatar's hero id alone, with no skin or items.
    /// </summary>
    IPlayerHero? Hero
    {
        get
        {
            if (GameManager.GetInstance().HeroManager is not { } heroes) return null;
            if (playerGame != null) return heroes.BuildPlayerHero(playerGame);
            return heroes.BuildPlayerHero(mPlayerAvatar?.HeroId, skinId: "", itemInventory: null);
        }
    }

    protected override void OnCreated()
    {
        pingBtn.Tapped += OnPokeBtnTap;
        m_LobbyJoinBtn.Tapped += OnJoinLobbyBtnTapped;
        m_friendInfoBtn.Tapped += OnFriendAvatarClicked;
        m_avatarBtn.Tapped += OnAvatarClicked;
    }

    public void LightUp(float delay) => mRoom.LightUp(delay);

    protected void SetData(Data row, string playerId)
    {
        base.SetData(row);
        mPlayerId = playerId;
    }

    protected void SetRowDetails(string name, string shortId, Avatar? avatar, bool isFriend, OnlineStatus status, long lastSeenAt)
    {
        // Has to be set before ShowFigure, which may build the hero from it.
        mPlayerAvatar = avatar;
        m_friendNameText.Text = Label.Escape(name);
        m_playerIdText.Text = shortId == "" ? "" : $"#{shortId}";
        // Undoes SetRowDesc, which hides this holder and can show the note.
        m_BasicDetailHolder.Active = true;
        mNote.Node.Active = false;
        SetNewBadge(false);
        SetStats();
        ShowFigure(isFriend, status);
        OnlineState.SetOnlineStatusInUI(shouldShow: isFriend, status, lastSeenAt);
    }

    protected void SetRequestRowDetails(string name, Avatar? avatar, string rowDesc)
    {
        mPlayerAvatar = avatar;
        m_friendNameText.Text = Label.Escape(name);
        OnlineState.SetOnlineStatusInUI(shouldShow: false, OnlineStatus.Offline);
        SetRowDesc(rowDesc);
        // For someone who is not a friend the room shows the stranger scene whatever the status,
        // so Offline has no effect on it.
        ShowFigure(isFriend: false, OnlineStatus.Offline);
    }

    /// <summary>Shows a description in place of short id and trophies.</summary>
    protected void SetRowDesc(string rowDesc)
    {
        m_rowDesc.Text = rowDesc;
        mNote.Node.Active = rowDesc != "";
        m_BasicDetailHolder.Active = false;
        // The note is as wide as its text plus padding, up to the limit. A text 200 wide gives
        // 226; one 400 wide would give 426 and is cut to 372.
        mNote.Rect.Size = mNote.Rect.Size with { X = Math.Min(m_rowDesc.WantedWidth + kNotePadding, kMaxNoteWidth) };
    }

    protected void ShowFigure(bool isFriend, OnlineStatus status)
    {
        IPlayerHero? hero = Hero;
        // The comparison must come before mShownPlayer is updated, or each player would count as
        // the same one. When it is true, a new status fades the wall colour in; for another player
        // the colour changes at once.
        mRoom.Show(isFriend, status, hero, isSame: mShownPlayer == mPlayerId);
        mShownPlayer = mPlayerId;
        SetFriendIcon(hero);
    }

    void SetFriendIcon(IPlayerHero? hero)
    {
        if (hero != null) IconManager.Instance.SetHeroIcon(m_friendIcon, hero.Configuration.HeroName, isProfile: true);
        CheckForFrame();
    }

    /// <summary>Shows the frame around the player's picture, if they have one.</summary>
    void CheckForFrame()
    {
        Sprite? frame = IconManager.Instance.GetProfileFrame(playerGame);
        m_avatarFrame.Node.Active = frame != null;
        if (frame != null) m_avatarFrame.Sprite = frame;
    }

    protected void ShowOnlineStatusIndicator(OnlineStatus status, long lastSeenAt) => OnlineState.SetOnlineStatusInUI(shouldShow: true, status, lastSeenAt);

    /// <summary>
    /// Poking is for offline friends, joining for those in a room. The lobby button needs both a
    /// status that means a room and a room code in the friend's status message, since either can be
    /// there without the other.
    /// </summary>
    protected void ShowButtonsBasedOnOnlineState(OnlineStatus status)
    {
        SetPingBtn(isOffline: status == OnlineStatus.Offline);
        bool isInRoom = status is OnlineStatus.Lobby or OnlineStatus.LobbyBusy or OnlineStatus.InGame;
        m_LobbyJoinBtn.Node.Active = HasRoomCodeDetails() && isInRoom;
        // The label depends on the friend's room, so it is only worked out when the button is
        // visible.
        if (m_LobbyJoinBtn.Node.Active) SetLobbyButtonText();
    }

    protected void HideFriendActionBtns()
    {
        pingBtn.Node.Active = false;
        mStatusBtn.Active = false;
        m_LobbyJoinBtn.Node.Active = false;
    }

    protected void SetInfoButton(bool shouldShow) => m_friendInfoBtn.Node.Active = shouldShow;
    protected void SetNewBadge(bool shouldShow) => m_newBadgeHolder.Active = shouldShow;

    protected void ShowMutualFriendContext(int mutualFriendCount)
    {
        m_MutualFriendHolder.Active = mutualFriendCount > 0;
        // Exactly 100 is shown as 100, while 101 and above become 100+. The text is also set for
        // zero, but the holder is hidden then.
        m_mutualFriendCount.Text = mutualFriendCount > kMaxMutualFriends ? $"{kMaxMutualFriends}+" : mutualFriendCount.ToString(CultureInfo.InvariantCulture);
        m_mutualFriendText.Term = mutualFriendCount == 1 ? "MUTUAL_FRIND" : "MUTUAL_FRIENDS";
    }

    /// <summary>
    /// Takes the first game details found: from the friend list, then from the row, then
    /// playerGame.
    /// </summary>
    protected void SetStats()
    {
        // The friend list may have newer data than the row.
        VLPlayerGame? game = KnownFriend?.gameDetails ?? (data as FriendListRowData)?.GameDetails ?? playerGame;
        m_lvlTxt.Text = new ProfileStats(game).GetTrophies().ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The room that a friend is in according to their status; null if there is none.</summary>
    internal static VLDeeplinkData? RoomOf(VLFriend? friend)
    {
        // The status message holds the room as JSON. A missing or empty message means no room and
        // is not parsed.
        if (friend?.CurrFriendState?.statusMsg is not { Length: > 0 } status) return null;
        // A message that parses but names no room also gives null, so callers need not check the
        // room for being empty.
        return VLDeeplinkData.FromJSONString(status) is { Room.Length: > 0 } room ? room : null;
    }

    bool HasRoomCodeDetails() => RoomOf(KnownFriend) != null;

    /// <summary>Whether the friend is in a lobby that the player can join as a participant.</summary>
    internal static bool CanJoinAsPlayer(VLFriend friend)
    {
        // LobbyBusy and InGame end here with false even if there is a room, which is why the
        // button then offers to spectate.
        if (friend.CurrOnlineStatus != OnlineStatus.Lobby || RoomOf(friend) is not { } room) return false;
        // A room without additional data sets no conditions, so it can be joined.
        if (room.AdditionalData is not { } details) return true;
        var game = new DeeplinkGameData(details);
        // A game outside an event has an empty eventId and needs only canJoinAsPlayer. For an
        // event, the local player must be able to join that event too.
        return game.canJoinAsPlayer && (game.eventId == "" || GameManager.GetInstance().CanJoinGameEvent(game.eventId));
    }

    /// <summary>
    /// At most one of the two is visible: the poke button if the friend is offline and can be
    /// poked, the status if they are offline and cannot. For a friend who is not offline both are
    /// hidden.
    /// </summary>
    void SetPingBtn(bool isOffline)
    {
        bool canPoke = FriendChatUtil.CanPoke(mPlayerId);
        pingBtn.Node.Active = isOffline && canPoke;
        mStatusBtn.Active = isOffline && !canPoke;
    }

    void SetLobbyButtonText()
    {
        bool canPlay = KnownFriend is { } friend && CanJoinAsPlayer(friend);
        m_LobbyJoinBtn.Term = canPlay ? "JOIN LOBBY" : "SPECTATE";
        // The ring marks the row that is best to join, but only when the player can take part. A
        // spectate button stays quiet even on that row.
        string joinStyle = data is FriendListRowData { IsBestToJoin: true } ? "primary-ring" : "primary";
        m_LobbyJoinBtn.Style = canPlay ? joinStyle : "quiet";
    }

    void OnJoinLobbyBtnTapped() => InAppNotificationHandler.Instance.JoinLobbyViaStatus(mPlayerId);

    void OnPokeBtnTap()
    {
        // Kept for the callback, because mPlayerId may belong to another player when the server
        // answers.
        string poked = mPlayerId;
        mRoom.Jolt();
        string title = ScriptLocalization.Format("{0} poked you!", VLSDKManager.PlayerDisplayName);
        string body = ScriptLocalization.Format("MATCH_REQ_BODY", QZ.QZConstants.AppName);
        VLSDKManager.Instance.SendPokeNotification(poked, deeplinkData: null, title, body, response =>
        {
            if (!response.IsSuccess)
            {
                QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
                return;
            }
            // Started before SetPingBtn, which asks CanPoke again to swap the poke button for the
            // status. The timer and the analytics belong to the poked player, so they run even if
            // the row is gone or reused.
            FriendChatUtil.StartPokeTimer(poked);
            QZGameAnalyticsDataHandler.LogPoke(RequestAction.Sent, poked, EventLocation.Friends_Tab);
            if (this.IsAlive() && poked == mPlayerId) SetPingBtn(isOffline: KnownFriend?.CurrOnlineStatus == OnlineStatus.Offline);
        });
    }

    /// <summary>Called when the info button is tapped, not the picture. Opens a popup in which the player can end the friendship.</summary>
    void OnFriendAvatarClicked()
    {
        // Only friend rows carry a Friend, so a tap on a row with other data does nothing.
        if (data is not FriendListRowData { Friend: { } friend } row) return;
        // The row may show another player by the time the removal is confirmed.
        string shown = mPlayerId;
        QZPopUpManager.Instance?.ShowPlayerInfoPopup(
            new FriendInfo(shown, friend.displayName, mPlayerAvatar), ProfileOf(friend, row.GameDetails), () => Friendship.End(shown));
    }

    void OnAvatarClicked()
    {
        // A request row has no VLUser, so one is made from its id and name. Other data gives null
        // and opens no profile.
        var profile = data switch
        {
            FriendListRowData row => ProfileOf(row.Friend, row.GameDetails),
            // The profile shows no online status, so any value will do.
            RequestRowData row => ProfileOf(VLUser.GetUser(row.FriendId, row.DisplayName, picUrl: "", lastSigninTime: 0, OnlineStatus.InGame), row.GameDetails),
            _ => null,
        };
        if (profile == null) return;
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(profile);
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Player_Profile", "FriendsTab", "Player_Profile", "Friends");
    }

    /// <summary>
    /// The user's own game details win over those of the row, which serve as a fallback for users
    /// without any.
    /// </summary>
    PlayerProfileInfo ProfileOf(VLUser user, VLPlayerGame? game) => new(user, isMyPlayer: false, mPlayerAvatar, player: null, user.gameDetails ?? game);
}
