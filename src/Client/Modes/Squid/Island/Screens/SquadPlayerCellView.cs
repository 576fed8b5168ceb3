/*
 * Shows one player with figure, name, ring and friend button. InitializePlayerCard must come
 * first, as it stores the player on whom the handlers act. The button follows a single state,
 * mState, which SetFriendButton stores and turns into icons. It is refreshed by the cell's own
 * actions and, while the cell is enabled, by events of the request manager.
 */
using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;
using Tarsel.Analytics;
using PlayerRole = Protocol.Rooms.PlayerRole;

namespace Client;

/// <summary>A player in the result of a match on the island. A tap opens the profile, and a button sends or accepts a friend request.</summary>
public sealed class SquadPlayerCellView : Component
{
    [Field] Skeleton m_playerSkeleton = null!;
    [Field] Label m_playerName = null!;
    [Field] Image m_ringImage = null!;
    [Field] Node m_highlighter = null!, mSendRequestIcon = null!, m_acceptRequestIcon = null!, m_requestSentIcon = null!;
    [Field] Button m_profileBtn = null!, m_actionBtn = null!;
    [Field] Color m_pumbleColor, m_guradColor;

    const float kDanceTime = 2;
    /// <summary>
    /// Next(5) gives 0 to 4, so the names run from robber_win1 to robber_win5. A higher number
    /// needs clips with matching names.
    /// </summary>
    const int kWinAnims = 5;

    /// <summary>
    /// Null until the card is initialized, which is why the handlers check it.
    /// </summary>
    Player? mCurrentPlayer;
    PlayerAsFriendState mState;

    static VLRequestManager Requests => VLRequestManager.Instance;

    /// <summary>Name of a random winning animation.</summary>
    public static string SomeWinAnim => $"robber_win{1 + App.Random.Next(kWinAnims)}";

    protected override void OnCreated()
    {
        m_profileBtn.Tapped += OnAvatarClicked;
        m_actionBtn.Tapped += OnActionButtonClicked;
    }

    protected override void OnEnabled()
    {
        Requests.OnNewRequestReceived += OnRequest;
        Requests.OnNewRequestSent += OnRequest;
        Requests.OnRequestResponseReceived += OnRequestResponseReceived;
    }

    /// <summary>
    /// Must mirror OnEnabled exactly. The manager is shared, and a handler left behind would be
    /// called for a cell that is no longer in use, or twice after it is enabled again.
    /// </summary>
    protected override void OnDisabled()
    {
        Requests.OnNewRequestReceived -= OnRequest;
        Requests.OnNewRequestSent -= OnRequest;
        Requests.OnRequestResponseReceived -= OnRequestResponseReceived;
    }

    public void InitializePlayerCard(Player player, string animName)
    {
        // Has to be stored before SetFriendRequestBtnUI, which reads it.
        mCurrentPlayer = player;
        m_playerSkeleton.Show(m_playerName, player, animName, loop: true);
        m_ringImage.Color = player.PlayerRole == PlayerRole.DEVIL ? m_guradColor : m_pumbleColor;
        SetHighlighter(player.IsMe);
        SetFriendRequestBtnUI();
    }

    void SetHighlighter(bool shouldHightlight) => m_highlighter.Active = shouldHightlight;

    /// <summary>Plays a dance that all winners share, then a random winning animation.</summary>
    public IEnumerator Dance()
    {
        m_playerSkeleton.Play(track: 0, "cop_win", loop: true);
        yield return Wait.Seconds(kDanceTime);
        // This is a new draw, so the clip may differ from the one the card was initialized with.
        m_playerSkeleton.Play(track: 0, SomeWinAnim, loop: true);
    }

    void SetFriendRequestBtnUI()
    {
        // The local player and a missing player are both treated as eMe, which hides the button.
        var state = mCurrentPlayer is { IsMe: false } player ? Friendship.StateWith(player.Id) : PlayerAsFriendState.eMe;
        SetFriendButton(state);
    }

    void SetFriendButton(PlayerAsFriendState state)
    {
        mState = state;
        mSendRequestIcon.Active = state == PlayerAsFriendState.eAddFriend;
        m_acceptRequestIcon.Active = state == PlayerAsFriendState.eRequestRecieved;
        m_requestSentIcon.Active = state == PlayerAsFriendState.eRequestSent;
        // After a request is sent, the button stays visible with its icon but can't be pressed.
        // For friends and the local player it disappears.
        m_actionBtn.Node.Active = state is not (PlayerAsFriendState.eMe or PlayerAsFriendState.eFriend);
        m_actionBtn.Interactable = state != PlayerAsFriendState.eRequestSent;
    }

    void OnActionButtonClicked()
    {
        if (mCurrentPlayer is not { } player) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        // The answer may come after the cell is gone, hence the check for life. The callback uses
        // the captured player, so it acts on the one who was tapped.
        QZUIManager.CheckAndShowUnblockUserConfirmation(player.Id, mayGoOn =>
        {
            if (mayGoOn && this.IsAlive()) AcceptOrSendRequest(player);
        });
    }

    void AcceptOrSendRequest(Player player)
    {
        var state = mState;
        // The other player may have withdrawn their request since the button was shown. The same tap then sends them a request instead.
        bool wasWithdrawn = state == PlayerAsFriendState.eRequestRecieved && !Requests.HasRecievedFriendRequestFrom(player.Id);
        if (wasWithdrawn)
        {
            // If the fresh state is eAddFriend, the code below goes on to send a request. If it is
            // neither that nor a received request, the tap just updates the button.
            state = Friendship.StateWith(player.Id);
            SetFriendButton(state);
        }
        if (state == PlayerAsFriendState.eRequestRecieved) Friendship.Accept(player.Id, EventLocation.Game_Stat_Screen, ShowAnswer);
        else if (state == PlayerAsFriendState.eAddFriend) SendFriendRequest(player);
    }

    void SendFriendRequest(Player player)
    {
        // Shown before the answer arrives, which also blocks a second tap. ShowAnswer then
        // replaces it with the state that is reported.
        SetFriendButton(PlayerAsFriendState.eRequestSent);
        Friendship.SendRequest(new VLUser { playerId = player.Id, displayName = player.Avatar?.DisplayName ?? "" }, EventLocation.Game_Stat_Screen, ShowAnswer);
    }

    void ShowAnswer(PlayerAsFriendState state)
    {
        if (this.IsAlive()) SetFriendButton(state);
    }

    void OnAvatarClicked()
    {
        bool isWatching = GameManager.GetInstance().GameData.GetMyPlayer() is null or { IsSpectator: true };
        // Spectators can't open profiles from here, and a tap on one's own card does nothing.
        if (isWatching || mCurrentPlayer is not { IsMe: false } player) return;
        QZ_SoundManager.Instance.PlayButtonClickClip();
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(new PlayerProfileInfo(isMyPlayer: false, player, game: null));
    }

    void OnRequest(VLRequest request)
    {
        if (mCurrentPlayer is not { } player) return;
        // Each enabled cell hears of each request, so it reacts when its player is the sender or
        // the receiver. The state is then queried anew instead of being worked out from the
        // request.
        if (request.data.senderId == player.Id || request.ReceiverId == player.Id) SetFriendRequestBtnUI();
    }

    /// <summary>
    /// The answer itself isn't needed, because OnRequest looks up the resulting state.
    /// </summary>
    void OnRequestResponseReceived(VLRequest request, bool didAccept) => OnRequest(request);
}
