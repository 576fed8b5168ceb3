using System.Globalization;
using System.Text.RegularExpressions;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The chat of a room: slides in from the right, lists the messages and sends new ones.</summary>
public sealed partial class ChatScreen : PopUp
{
    static int kMaxUserMsgLength => MatchRules.Of<LobbyRules>().Chat.Longest;
    const float kSlideTime = 0.25f, kNarrowAspect = 1.61f, kNarrowScale = 0.8f, kNarrowOverhang = 154, kRefusalTime = 2;
    const double kTypingInterval = 1.5;

    /// <summary>Input field for the next message, despite its name.</summary>
    [Field] InputField mUserNameIp = null!;
    [Field] Label? mVoteTimerText;
    [Field] Sound mChatMessageSentClip = null!;
    [Field] Sound mChatMessageReceivedClip = null!;
    [Field] Node m_ChatContainer = null!;
    [Field] Template pfb_OppoChatMsg = null!;
    [Field] Node m_Content = null!;
    [Field] Node mNobody = null!;
    [Field] ScrollView scrollView = null!;
    [Field] Label txt_MaxChar = null!;
    [Field] Node m_screenRect = null!;
    [Field] Button mSend = null!;
    [Field] Button mClose = null!;
    [Field] KickScreen? m_kickScreen;
    [Field] float slideOffsetX = 10;

    long lastMessageAt;
    double mNextTyping;
    OppoChatMsgScript? mLastVote;
    bool mIsLeaving;

    /// <summary>
    /// Called with true when there is something new while the chat is closed: a message, or a vote to kick a player. Called with false when the player
    /// opens or closes the chat.
    /// </summary>
    public Action<bool>? AppearingNewMsg { get; set; }

    /// <summary>True while the chat is open and not sliding out. A meeting then leaves space for it.</summary>
    public static bool NeedsSpace => UIManager.Instance.GetScreen(ScreenId.InGameChatScreenId) is ChatScreen { Node.IsActive: true, mIsLeaving: false };

    static GameManager Game => GameManager.GetInstance();

    /// <summary>Opens the chat. If <paramref name="show"/> is false, it is only loaded, so that it collects messages until the player opens it.</summary>
    public static void Push(bool show, bool clear, Action<ChatScreen> onThere) =>
        UIManager.Instance.QueuePush(ScreenId.InGameChatScreenId, new() { ["shw"] = show, ["clear"] = clear }, callback: screen => onThere((ChatScreen)screen));

    public override void OnSetup()
    {
        mUserNameIp.Limit = kMaxUserMsgLength;
        mUserNameIp.Submitted += OnChatEditEnded;
        mUserNameIp.Changed += ShowLength;
        mUserNameIp.Changed += ReportTyping;
        mUserNameIp.Cancelled += CloseButtonOnTap;
        mSend.Tapped += OnSendTapped;
        mClose.Tapped += CloseButtonOnTap;
        OnLocalize();
        ShowLength("");
    }

    protected override void OnEnabled()
    {
        Texts.Changed += OnLocalize;
        Game.RaiseEvent += OnGameEvent;
        UpdateVoteTimerText("");
        AppearingNewMsg?.Invoke(false);
        ShowNewest();
        SetIPadUI();
    }

    /// <summary>Scales the chat down on a narrow screen, and extends it so that it still fills the height.</summary>
    void SetIPadUI()
    {
        bool isNarrow = Engine.Screen.Aspect < kNarrowAspect;
        float overhang = isNarrow ? kNarrowOverhang : 0;
        var rect = m_screenRect.Rect!;
        m_screenRect.Scale = new(isNarrow ? kNarrowScale : 1);
        rect.OffsetMin = rect.OffsetMin with { Y = -overhang };
        rect.OffsetMax = rect.OffsetMax with { Y = overhang };
    }

    protected override void OnDisabled()
    {
        Texts.Changed -= OnLocalize;
        Game.RaiseEvent -= OnGameEvent;
    }

    /// <summary>Called on events of the room. A message that was refused goes back into the input field, unless the player has begun another one.</summary>
    void OnGameEvent(string name, CoreEvent? gameEvent)
    {
        if (gameEvent is not ChatTooFastEvent refused) return;
        ShowRefusal(isTooFast: true);
        if (mUserNameIp.Text.Length > 0) return;
        mUserNameIp.SetSilently(refused.Message);
        ShowLength(refused.Message);
    }

    public static void ShowRefusal(bool isTooFast)
    {
        string term = isTooFast ? "CHAT_TOO_FAST" : "CHAT_NOT_SENT";
        QZPopUpManager.Instance?.ShowFadingPopup(ScriptLocalization.Get(term), kRefusalTime);
    }

    public override void OnPush(Data data)
    {
        Open(data);
        PushFinished();
    }

    public override void OnRefresh(Data data)
    {
        bool hasArrived = m_screenRect.Rect!.Position.X == 0;
        Open(data, isOpen: hasArrived && !mIsLeaving);
    }

    public override void OnPop() => PopFinished();

    /// <summary>True during a meeting. Nobody walks then, so the input field may keep the keyboard.</summary>
    static bool IsInMeeting => UIManager.Instance.IsOpen(ScreenId.MeetingScreenId);

    /// <param name="isOpen">True if the chat is already open.</param>
    void Open(Data data, bool isOpen = false)
    {
        // The chat is shown unless the data say otherwise.
        bool show = !data.TryGet("shw", out bool value) || value;
        if (data.TryGet("clear", out bool clear) && clear) DeleteAllPreviousMessages();
        if (show && isOpen) mUserNameIp.Focus();
        else if (show) Show();
        else Hide(anim: false);
    }

    public void Show()
    {
        m_ChatContainer.Active = true;
        mIsLeaving = false;
        // Clicks on the chat, or anywhere during a meeting, don't end the typing.
        mUserNameIp.EditArea = IsInMeeting ? UIManager.Instance.RootCanvas.Node : Node;
        foreach (var row in m_Content.Children)
            if (VLSDKManager.Instance.IsUserBlocked(row.Get<OppoChatMsgScript>()!.SpeakerId)) row.Destroy();
        // A slide-out that is still running would close the chat at its end.
        Tween.StopAll(m_screenRect);
        var rect = m_screenRect.Rect!;
        rect.Position = rect.Position with { X = GetSlideOutPosX() };
        rect.SlideTo(x: 0, y: null, kSlideTime);
        mUserNameIp.Focus();
    }

    public void Hide(bool anim)
    {
        mUserNameIp.Leave();
        mIsLeaving = true;
        if (anim) m_screenRect.Rect!.SlideTo(GetSlideOutPosX(), y: null, kSlideTime).OnEnd(Close);
        else Close();
    }

    static void Close() => UIManager.Instance.CloseScreen(ScreenId.InGameChatScreenId, playAnimation: false);

    public float GetSlideOutPosX() => m_screenRect.Rect!.Size.X - slideOffsetX;

    public void CloseButtonOnTap()
    {
        AppearingNewMsg?.Invoke(false);
        Hide(anim: true);
    }

    /// <summary>Sends the text, and returns the focus to the input field even if there was nothing to send.</summary>
    void OnSendTapped()
    {
        OnChatEditEnded(mUserNameIp.Text);
        mUserNameIp.Focus();
    }

    public void OnChatEditEnded(string text)
    {
        string message = Spaces().Replace(text, " ").Trim();
        message = Util.Cut(message, kMaxUserMsgLength);
        // Without a connection to the room the text stays in the field.
        if (message.Length > 0 && !Game.SFS.IsConnectedToGameRoom()) return;
        mUserNameIp.SetSilently("");
        ShowLength("");
        // Enter in an empty field ends the typing, so that the player can walk again. During a meeting the typing goes on.
        if (message.Length > 0) SendChatMsg(message);
        else if (IsInMeeting) mUserNameIp.Focus();
    }

    /// <summary>Whether the typed text would be allowed as a player's name. Not in use: messages aren't checked with it.</summary>
    public bool IsValidInput() => MatchRules.Of<AccountRules>().Names.Allows(mUserNameIp.Text);

    void SendChatMsg(string message)
    {
        ShowNewest();
        Game.SFS.SendChat(message);
        mUserNameIp.Focus();
    }

    /// <summary>Adds a player's message to the list, unless the local player is a spectator.</summary>
    /// <param name="isVoted">True if the sender has already voted in this meeting. Messages of other players then have a mark.</param>
    public void AddChatMsg(RoomId playerId, string message, bool isVoted, long at, bool playSoundAndNotification)
    {
        if (Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return;
        AddRow(playerId, message, isNotice: false, isVoted);
        lastMessageAt = at;
        ShowNewest();
        if (!playSoundAndNotification) return;
        PlayMessageRecievedOrSentClip(isMessageRecived: !VLSDKManager.IsMe(playerId));
        if (!Node.IsActive) AppearingNewMsg?.Invoke(true);
    }

    /// <summary>Shows who has voted, but not for whom. Replaces the notice about the previous vote, so that the messages stay in view.</summary>
    public void AddVoteMsg(string playerId)
    {
        if (Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return;
        if (mLastVote.IsAlive()) mLastVote.Node.Destroy();
        mLastVote = AddNotice(playerId, ScriptLocalization.Get("{0} has voted"));
        ShowNewest();
    }

    /// <summary>Adds a notice that a meeting has begun, below the earlier messages. Does nothing if there are none, or for spectators.</summary>
    public void AddMeetingDivider(string playerId, string news)
    {
        if (m_Content.Children.Length == 0 || Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return;
        AddNotice(playerId, news)?.ShowBell();
        ShowNewest();
    }

    /// <summary>Adds a notice about a player, whose name replaces {0} in the text. Returns null if the player is no longer in the room.</summary>
    OppoChatMsgScript? AddNotice(string playerId, string text) => AddRow(playerId, text, isNotice: true, isVoted: false);

    /// <summary>Adds a row. Returns null if the player is no longer in the room.</summary>
    OppoChatMsgScript? AddRow(string playerId, string message, bool isNotice, bool isVoted)
    {
        var row = pfb_OppoChatMsg.Make(m_Content).Get<OppoChatMsgScript>()!;
        // All notices look like those about votes.
        if (row.SetChat(playerId, message, isVoteMsg: isNotice, isVoted)) return row;
        row.Node.Destroy();
        return null;
    }

    /// <summary>Adds the messages of the room that are newer than the last one shown.</summary>
    /// <param name="anew">True to add all messages, for a chat that has been cleared.</param>
    public void Redraw(bool anew = false)
    {
        if (anew) lastMessageAt = 0;
        foreach (var chat in Game.GameData.Game?.Chats ?? [])
        {
            bool isNew = chat.At > lastMessageAt;
            if (isNew && !VLSDKManager.Instance.IsUserBlocked(chat.PlayerId))
                AddChatMsg(chat.PlayerId, chat.Message, isVoted: false, chat.At, playSoundAndNotification: false);
        }
    }

    public void PlayMessageRecievedOrSentClip(bool isMessageRecived) =>
        QZ_SoundManager.Instance.PlayAudioClip(isMessageRecived ? mChatMessageReceivedClip : mChatMessageSentClip, shouldUseSecondAudioSource: true);

    public void UpdateVoteTimerText(string text)
    {
        if (mVoteTimerText == null) return;
        mVoteTimerText.Text = text;
        mVoteTimerText.Node.Parent!.Active = text.Length > 0;
    }

    /// <summary>Removes all messages, and empties the list of players to kick.</summary>
    public void DeleteAllPreviousMessages()
    {
        foreach (var row in m_Content.Children) row.Destroy();
        m_kickScreen?.ResetValues();
        ShowNewest();
    }

    void OnLocalize() => mUserNameIp.Hint = QZ_UI_Screen_Strings.TYPE_SOMETHING;

    /// <summary>Reports during a meeting that the player is typing, at most every <see cref="kTypingInterval"/> seconds.</summary>
    void ReportTyping(string text)
    {
        if (!IsInMeeting || text.Length == 0 || Clock.AppNow < mNextTyping) return;
        mNextTyping = Clock.AppNow + kTypingInterval;
        Game.SFS.SendTyping();
    }

    void ShowLength(string text) => txt_MaxChar.Text = string.Create(CultureInfo.InvariantCulture, $"{text.Length}/{kMaxUserMsgLength}");

    /// <summary>Scrolls to the newest message in the next frame, or shows a hint if there is none.</summary>
    void ShowNewest() => Schedule(() =>
    {
        scrollView.Place = default;
        mNobody.Active = m_Content.Children.Length == 0;
    }, after: 0);

    [GeneratedRegex(" {2,}")] private static partial Regex Spaces();
}
