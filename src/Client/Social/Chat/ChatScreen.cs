using System.Globalization;
using System.Text.RegularExpressions;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>What is said in a room: slides in from the right, lists the lines and sends new ones.</summary>
public sealed partial class ChatScreen : PopUp
{
    static int kMaxUserMsgLength => MatchRules.Of<LobbyRules>().Chat.Longest;
    const float kSlideTime = 0.25f, kNarrow = 1.61f, kNarrowScale = 0.8f, kNarrowBeyond = 154, kRefusalFades = 2;
    const double kTellsTypingEvery = 1.5;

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
    double mTellsAgainAt;
    OppoChatMsgScript? mLastVote;
    bool mIsLeaving;

    /// <summary>Something was said while the chat was closed, or the player has seen it.</summary>
    public Action<bool>? AppearingNewMsg { get; set; }

    /// <summary>What stands beside it has to make room.</summary>
    public static bool TakesRoom => UIManager.Instance.GetScreen(ScreenId.InGameChatScreenId) is ChatScreen { Node.IsActive: true, mIsLeaving: false };

    static GameManager Game => GameManager.GetInstance();

    /// <summary>A lobby has its chat from the start, so that what is said while it is closed is in it later.</summary>
    public static void Push(bool show, bool clear, Action<ChatScreen> onThere) =>
        UIManager.Instance.QueuePush(ScreenId.InGameChatScreenId, new() { ["shw"] = show, ["clear"] = clear }, callback: screen => onThere((ChatScreen)screen));

    public override void OnSetup()
    {
        mUserNameIp.Limit = kMaxUserMsgLength;
        mUserNameIp.Submitted += OnChatEditEnded;
        mUserNameIp.Changed += ShowLength;
        mUserNameIp.Changed += TellTyping;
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
        ScrollDown();
        SetIPadUI();
    }

    /// <summary>Smaller on a narrow screen, but as high as the window all the same.</summary>
    void SetIPadUI()
    {
        bool isNarrow = Engine.Screen.Aspect < kNarrow;
        float beyond = isNarrow ? kNarrowBeyond : 0;
        var rect = m_screenRect.Rect!;
        m_screenRect.Scale = new(isNarrow ? kNarrowScale : 1);
        rect.OffsetMin = rect.OffsetMin with { Y = -beyond };
        rect.OffsetMax = rect.OffsetMax with { Y = beyond };
    }

    protected override void OnDisabled()
    {
        Texts.Changed -= OnLocalize;
        Game.RaiseEvent -= OnGameEvent;
    }

    /// <summary>What was not heard stands in the field again, unless he has begun another line.</summary>
    void OnGameEvent(string name, CoreEvent? told)
    {
        if (told is not ChatTooFastEvent refused) return;
        TellRefused(isTooFast: true);
        if (mUserNameIp.Text.Length > 0) return;
        mUserNameIp.SetSilently(refused.Message);
        ShowLength(refused.Message);
    }

    public static void TellRefused(bool isTooFast) =>
        QZPopUpManager.Instance?.ShowFadingPopup(ScriptLocalization.Get(isTooFast ? "CHAT_TOO_FAST" : "CHAT_NOT_SENT"), kRefusalFades);

    public override void OnPush(Data data)
    {
        Open(data);
        PushFinished();
    }

    public override void OnRefresh(Data data) => Open(data, stands: !mIsLeaving && m_screenRect.Rect!.Position.X == 0);

    public override void OnPop() => PopFinished();

    /// <summary>Nobody walks there, so that the keys only write.</summary>
    static bool IsAtTable => UIManager.Instance.IsOpen(ScreenId.MeetingScreenId);

    /// <param name="stands">It is open already: its key only leads back to the field.</param>
    void Open(Data data, bool stands = false)
    {
        bool shows = !data.TryGet("shw", out bool wanted) || wanted;
        if (data.TryGet("clear", out bool clear) && clear) DeleteAllPreviousMessages();
        if (shows && stands) mUserNameIp.Focus();
        else if (shows) Show();
        else Hide(false);
    }

    public void Show()
    {
        m_ChatContainer.Active = true;
        mIsLeaving = false;
        // also after a phrase or a vote the keys write on
        mUserNameIp.Desk = IsAtTable ? UIManager.Instance.RootCanvas.Node : Node;
        foreach (var row in m_Content.Children)
            if (VLSDKManager.Instance.IsUserBlocked(row.Get<OppoChatMsgScript>()!.SpeakerId)) row.Destroy();
        // if it was still on its way out, that must not close it now
        Tween.StopAll(m_screenRect);
        var rect = m_screenRect.Rect!;
        rect.Position = rect.Position with { X = GetSlideOutPosX() };
        rect.SlideTo(0, null, kSlideTime);
        mUserNameIp.Focus();
    }

    public void Hide(bool anim)
    {
        mUserNameIp.Leave();
        mIsLeaving = true;
        if (anim) m_screenRect.Rect!.SlideTo(GetSlideOutPosX(), null, kSlideTime).OnEnd(Close);
        else Close();
    }

    static void Close() => UIManager.Instance.CloseScreen(ScreenId.InGameChatScreenId, false);

    public float GetSlideOutPosX() => m_screenRect.Rect!.Size.X - slideOffsetX;

    public void CloseButtonOnTap()
    {
        AppearingNewMsg?.Invoke(false);
        Hide(true);
    }

    /// <summary>Its key also leads back to the field, after a vote or a look elsewhere.</summary>
    void OnSendTapped()
    {
        OnChatEditEnded(mUserNameIp.Text);
        mUserNameIp.Focus();
    }

    public void OnChatEditEnded(string text)
    {
        string message = Spaces().Replace(text, " ").Trim();
        message = Util.Cut(message, kMaxUserMsgLength);
        // What can't be said now waits in the field until he is back in the room.
        if (message.Length > 0 && !Game.SFS.IsConnectedToGameRoom()) return;
        mUserNameIp.SetSilently("");
        ShowLength("");
        if (message.Length > 0) SendChatMsg(message);
        else if (IsAtTable) mUserNameIp.Focus();
    }

    /// <summary>Whether the field holds one plain word. Lines for the room may be anything.</summary>
    public bool IsValidInput() => MatchRules.Of<AccountRules>().Names.Allows(mUserNameIp.Text);

    void SendChatMsg(string message)
    {
        ScrollDown();
        Game.SFS.SendChat(message);
        mUserNameIp.Focus();
    }

    public void AddChatMsg(RoomId playerId, string message, bool isVoted, long at, bool playSoundAndNotification)
    {
        if (Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return;
        AddRow(playerId, message, isVoteMsg: false, isVoted);
        lastMessageAt = at;
        ScrollDown();
        if (!playSoundAndNotification) return;
        PlayMessageRecievedOrSentClip(!VLSDKManager.IsMe(playerId));
        if (!Node.IsActive) AppearingNewMsg?.Invoke(true);
    }

    /// <summary>Tells who has voted, not for whom. Only the last one: the table shows them all, and the talk stays in sight.</summary>
    public void AddVoteMsg(string playerId)
    {
        if (Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return;
        if (mLastVote.IsAlive()) mLastVote.Node.Destroy();
        mLastVote = AddRow(playerId, ScriptLocalization.Get("{0} has voted"), isVoteMsg: true, isVoted: false);
        ScrollDown();
    }

    /// <summary>A line with the news that began this talk, below what was said before.</summary>
    public void PartTalks(string playerId, string news)
    {
        if (m_Content.Children.Length == 0 || Game.GameData.GetCurrentGamePlayer() is { IsSpectator: true }) return;
        AddRow(playerId, news, isVoteMsg: true, isVoted: false)?.ShowBell();
        ScrollDown();
    }

    /// <summary>Who has left the lobby again leaves no gap where he spoke.</summary>
    OppoChatMsgScript? AddRow(string playerId, string message, bool isVoteMsg, bool isVoted)
    {
        var row = pfb_OppoChatMsg.Make(m_Content).Get<OppoChatMsgScript>()!;
        if (row.SetChat(playerId, message, isVoteMsg, isVoted)) return row;
        row.Node.Destroy();
        return null;
    }

    /// <summary>Catches up with the room's own list of what was said.</summary>
    /// <param name="anew">All of it, for somebody who comes back.</param>
    public void Redraw(bool anew = false)
    {
        if (anew) lastMessageAt = 0;
        foreach (var chat in Game.GameData.Game?.Chats?.Where(chat => chat.At > lastMessageAt && !VLSDKManager.Instance.IsUserBlocked(chat.PlayerId)) ?? [])
            AddChatMsg(chat.PlayerId, chat.Message, false, chat.At, false);
    }

    public void PlayMessageRecievedOrSentClip(bool isMessageRecived) =>
        QZ_SoundManager.Instance.PlayAudioClip(isMessageRecived ? mChatMessageReceivedClip : mChatMessageSentClip, true, false);

    public void UpdateVoteTimerText(string text)
    {
        if (mVoteTimerText == null) return;
        mVoteTimerText.Text = text;
        mVoteTimerText.Node.Parent!.Active = text.Length > 0;
    }

    public void DeleteAllPreviousMessages()
    {
        foreach (var row in m_Content.Children) row.Destroy();
        m_kickScreen?.ResetValues();
        ScrollDown();
    }

    void OnLocalize() => mUserNameIp.Hint = QZ_UI_Screen_Strings.TYPE_SOMETHING;

    /// <summary>Not with each key: whoever waits for him is patient.</summary>
    void TellTyping(string text)
    {
        if (!IsAtTable || text.Length == 0 || Clock.AppNow < mTellsAgainAt) return;
        mTellsAgainAt = Clock.AppNow + kTellsTypingEvery;
        Game.SFS.SendTyping();
    }

    void ShowLength(string text) => txt_MaxChar.Text = string.Create(CultureInfo.InvariantCulture, $"{text.Length}/{kMaxUserMsgLength}");

    /// <summary>To the newest line, or to the words for none.</summary>
    void ScrollDown() => Schedule(() =>
    {
        scrollView.Place = default;
        mNobody.Active = m_Content.Children.Length == 0;
    }, 0);

    [GeneratedRegex(" {2,}")] private static partial Regex Spaces();
}
