using System.Globalization;
using Client;
using Protocol;
using QZ.UI.Friends;
using QZ_MiniTasks;
using Tarsel.Chat;

namespace QZ.UI.Chat;

/// <summary>Shows the messages of a channel, the newest at the bottom, with the input field for the next one.</summary>
public sealed class ChatWindowView : Component, IListSource
{
    const float kJumpTime = 0.1f, kJumpToNewTime = 0.5f, kScrolledUpDistance = 60, kDisabledAlpha = 0.5f,
        kInputLeftBesideFlag = 156, kOfflineNoticeTime = 2, kExpiryCheckInterval = 5;
    const string kLoading = "CHAT_LOADING", kEmpty = "CHAT_EMPTY", kNoConnection = "CHECK_CONNECTION_MSG";

    static readonly Lazy<WordFilter> sFilter = new(() => ConfigFile.Read<WordFilter>("jsons/wordfilter"));

    [Field] ScrollList scroller = null!;
    [Field] Template my_textCellViewPrefab = null!;
    [Field] Template other_textCellViewPrefab = null!;
    [Field] Template spacerCellViewPrefab = null!;
    [Field] InputField textInputField = null!;
    [Field] Button mSend = null!;
    [Field] FadeGroup m_textInputCanvasGroup = null!;
    [Field] Label m_textMaxChar = null!;
    [Field] StatusView statusView = null!;
    [Field] Button m_scrollToBottomBtn = null!;
    [Field] Node m_newMessageNotification = null!;

    /// <summary>Invisible label that measures how high messages become.</summary>
    [Field] Label m_dummyMessageText = null!;
    [Field] Sound mSent = null!, mReceived = null!;
    [Sprite] string mNobody = "empty_chat", mOffline = "empty_offline";

    /// <summary>Shown while the friend of this channel invites the player to a match.</summary>
    [Field] GameRequestCellView m_gameRequestRow = null!;

    /// <summary>Button in a country's chat that leads to the choice of another country. The input field makes room for it.</summary>
    [Field] Button m_countryFlagUIHolder = null!;
    [Field] Image mFlag = null!;

    /// <summary>Rows of the list. The first is a spacer without a message, which moves the messages to the bottom if there are few.</summary>
    readonly List<ChatData> data = [];
    IChatChannel? chatChannel;
    string channelId = "", mNoChannelTerm = kLoading;
    float mMaxBubbleWidth, mInputLeft;

    /// <summary>Index of the row whose message has just arrived and pops up when it is shown; null if there is none.</summary>
    int? mNewRow;

    /// <summary>True while the list scrolls to its end. The player then doesn't count as having scrolled up.</summary>
    bool mIsAddingNewMessageToList;

    static int Limit => GameSettingsManager.ConfigDetails.ChatCharacterLimit;

    protected override void OnCreated()
    {
        textInputField.Submitted += OnInputSubmit;
        textInputField.Changed += OnInputChange;
        mSend.Tapped += () => OnInputSubmit(textInputField.Text);
        m_scrollToBottomBtn.Tapped += OnScrollToBottomClicked;
        m_countryFlagUIHolder.Tapped += () => QZPopUpManager.Instance?.ShowFlagSelectionView();
        scroller.Changed += _ => CheckAndEnableScrollToBottomBtn();
        mInputLeft = textInputField.Rect.OffsetMin.X;
    }

    protected override void OnEnabled()
    {
        GameActionManager.ChatActions.OnChatConnectionChanged += OnConnectionChanged;
        GameActionManager.ChatActions.OnChatChannelsJoined += OnChatChannelsJoined;
        GameActionManager.ChatActions.OnChatMessagesReceived += OnChatMessagesReceived;
        GameActionManager.ChatActions.OnChatMessageRefused += OnChatMessageRefused;
        VLRequestManager.Instance.OnNewRequestReceived += OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived += OnRequestResponseReceived;
        Schedule(HideExpiredInvitation, kExpiryCheckInterval, kExpiryCheckInterval);
        scroller.Source = this;
        Screen.Resized += StayAtEnd;
    }

    protected override void OnDisabled()
    {
        Screen.Resized -= StayAtEnd;
        GameActionManager.ChatActions.OnChatConnectionChanged -= OnConnectionChanged;
        GameActionManager.ChatActions.OnChatChannelsJoined -= OnChatChannelsJoined;
        GameActionManager.ChatActions.OnChatMessagesReceived -= OnChatMessagesReceived;
        GameActionManager.ChatActions.OnChatMessageRefused -= OnChatMessageRefused;
        VLRequestManager.Instance.OnNewRequestReceived -= OnNewRequestRecieved;
        VLRequestManager.Instance.OnRequestResponseReceived -= OnRequestResponseReceived;
        Unschedule(HideExpiredInvitation);
        textInputField.Leave();
        chatChannel = null;
        channelId = "";
    }

    /// <summary>Shows a channel, or waits until it has been joined.</summary>
    /// <param name="id">Id of the channel; empty if the player hasn't chosen one yet.</param>
    /// <param name="idle">Term of the text shown while there is no channel.</param>
    public void Init(string id, IChatChannel? channel, float maxBubbleWidth, string idle = kLoading)
    {
        channelId = id;
        mNoChannelTerm = idle;
        mMaxBubbleWidth = maxBubbleWidth;
        textInputField.Limit = Limit;
        textInputField.SetSilently("");
        OnInputChange("");
        CheckForCountryFlagUIState();
        InitChatWindow(channel);
    }

    void CheckForCountryFlagUIState()
    {
        bool isCountry = channelId.Length > 0 && channelId == CountryFlagDetailManager.CurrentSelectedCountry;
        m_countryFlagUIHolder.Node.Active = isCountry;
        textInputField.Rect.OffsetMin = textInputField.Rect.OffsetMin with { X = isCountry ? kInputLeftBesideFlag : mInputLeft };
        if (!isCountry) return;
        CountryFlagDetailManager.GetInstance().GetFlagIconForCurrentSelectedCountry(flag =>
        {
            if (flag != null && this.IsAlive()) mFlag.Sprite = flag;
        });
    }

    void InitChatWindow(IChatChannel? channel)
    {
        chatChannel = channel;
        textInputField.Interactable = mSend.Enabled = channel != null;
        m_textInputCanvasGroup.Alpha = channel != null ? 1 : kDisabledAlpha;
        textInputField.Focus();
        data.Clear();
        data.Add(new ChatData(chatMessage: null, cellSize: 0));
        mNewRow = null;
        if (channel != null) LoadMessages(channel);
        ShowIfEmpty();
        CheckForAnyMatchRequestReceived();
        Run(ResizeScroller(time: 0));
    }

    void LoadMessages(IChatChannel channel)
    {
        ChatManager.Instance?.MarkAsRead(channel);
        GameManager.GetInstance().RemoveLastMessageTimeStampForFriendChannel(channel.ChannelId);
        data.AddRange(channel.Messages.Where(message => !VLSDKManager.Instance.IsUserBlocked(message.SenderId)).Select(RowOf));
    }

    void ShowIfEmpty()
    {
        if (data.Count > 1)
        {
            statusView.Close();
            return;
        }
        string why = chatChannel != null ? kEmpty : mNoChannelTerm;
        // Without a connection, the channel may have messages that aren't known here.
        bool mayHaveMessages = why is kEmpty or kLoading;
        if (mayHaveMessages && ChatManager.Instance is { IsDisconnected: true }) statusView.Open(kNoConnection, mOffline);
        else statusView.Open(why, image: why == kLoading ? null : mNobody);
    }

    void CheckForAnyMatchRequestReceived()
    {
        string? friendId = FriendChatUtil.GetFriendIdForFriendChatChannel(chatChannel);
        var request = friendId != null ? VLRequestManager.Instance.GetMatchRequestSentFrom(friendId) : null;
        bool wasShown = m_gameRequestRow.Node.Active;
        m_gameRequestRow.Node.Active = request != null;
        if (request == null)
        {
            // The invitation has hidden the text for an empty list.
            if (wasShown && chatChannel != null) ShowIfEmpty();
            return;
        }
        var sender = VLRequestManager.Instance.GetSenderDetailsFor(request.data.senderId, VLRequestType.MATCH);
        m_gameRequestRow.SetData(new RequestRowData(request, sender, descriptions: null, sender.PlayerGame), OnResponse, isFirst: false);
        statusView.Close();
    }

    void HideExpiredInvitation()
    {
        if (!m_gameRequestRow.Node.Active) return;
        string? friend = FriendChatUtil.GetFriendIdForFriendChatChannel(chatChannel);
        if (friend != null && VLRequestManager.Instance.GetMatchRequestSentFrom(friend) == null) CheckForAnyMatchRequestReceived();
    }

    void OnResponse(bool isPositive)
    {
        if (isPositive) QZPopUpManager.Instance?.HideChatPopup();
        else CheckForAnyMatchRequestReceived();
    }

    void OnNewRequestRecieved(VLRequest request) => CheckForAnyMatchRequestReceived();

    /// <summary>Called just before the request is removed, so the check has to wait.</summary>
    void OnRequestResponseReceived(VLRequest request, bool didAccept) => Schedule(CheckForAnyMatchRequestReceived, after: 0);

    ChatData RowOf(IChatMessage message) => new(message, TextChatCellView.HeightFor(m_dummyMessageText, message.MessageForDisplay.Trim(), mMaxBubbleWidth));

    /// <summary>Reloads the list and scrolls to its end. If there are few messages, they are moved to the bottom.</summary>
    System.Collections.IEnumerator ResizeScroller(float time)
    {
        // The size of the list is known only after this frame.
        yield return null;
        float contentHeight = data.Skip(1).Sum(row => row.CellSize + scroller.Spacing) + scroller.Padding.Top + scroller.Padding.Bottom;
        data[0].CellSize = MathF.Max(scroller.ViewSize - contentHeight, 0);
        scroller.Reload();
        JumpToEnd(time);
    }

    /// <summary>Keeps the newest message in view when the size of the window changes, unless the player has scrolled up.</summary>
    void StayAtEnd()
    {
        if (data.Count > 0 && !m_scrollToBottomBtn.Node.Active) Run(ResizeScroller(time: 0));
    }

    void JumpToEnd(float time)
    {
        mIsAddingNewMessageToList = true;
        scroller.JumpTo(data.Count - 1, viewShare: 1, cellShare: 1, time: time, done: () => mIsAddingNewMessageToList = false);
        m_scrollToBottomBtn.Node.Active = m_newMessageNotification.Active = false;
    }

    void OnScrollToBottomClicked() => JumpToEnd(kJumpTime);

    bool IsScrolledUp
    {
        get
        {
            // `Place.Y` is 0 at the end of the list, and 1 at its beginning.
            float distanceToEnd = (scroller.ContentSize - scroller.ViewSize) * scroller.Place.Y;
            return !mIsAddingNewMessageToList && distanceToEnd > kScrolledUpDistance;
        }
    }

    void CheckAndEnableScrollToBottomBtn()
    {
        m_scrollToBottomBtn.Node.Active = IsScrolledUp;
        if (!IsScrolledUp) m_newMessageNotification.Active = false;
    }

    void OnConnectionChanged()
    {
        if (!m_gameRequestRow.Node.Active) ShowIfEmpty();
    }

    void OnChatChannelsJoined(IReadOnlyCollection<IChatChannel> channels)
    {
        if (chatChannel == null && channels.FirstOrDefault(channel => channel.ChannelId == channelId) is { } joined) InitChatWindow(joined);
    }

    void OnChatMessagesReceived(string id, List<IChatMessage> messages)
    {
        if (chatChannel == null || id != channelId) return;
        bool keepsPosition = IsScrolledUp && !messages[^1].IsSentByMe;
        // Several messages at once are usually older ones, which don't pop up.
        bool isSingle = messages.Count == 1;
        mNewRow = isSingle ? data.Count : null;
        data.AddRange(messages.Select(RowOf));
        statusView.Close();
        ChatManager.Instance?.MarkAsRead(chatChannel);
        if (isSingle) QZ_SoundManager.Instance.PlayAudioClip(messages[0].IsSentByMe ? mSent : mReceived, shouldUseSecondAudioSource: true);
        if (keepsPosition)
        {
            scroller.Reload();
            m_scrollToBottomBtn.Node.Active = m_newMessageNotification.Active = true;
        }
        else Run(ResizeScroller(isSingle ? kJumpToNewTime : 0));
    }

    void OnChatMessageRefused(string id, string text, bool isTooFast)
    {
        if (id != channelId) return;
        ChatScreen.ShowRefusal(isTooFast);
        if (textInputField.Text.Length > 0) return;
        textInputField.SetSilently(text);
        OnInputChange(text);
    }

    public int GetNumberOfCells(ScrollList list) => data.Count;
    public float GetCellViewSize(ScrollList list, int dataIndex) => data[dataIndex].CellSize;

    public Cell GetCellView(ScrollList list, int dataIndex, int cellIndex)
    {
        ChatData row = data[dataIndex];
        if (row.ChatMessage is not { } message) return list.GetCell(spacerCellViewPrefab);
        var cell = (TextChatCellView)list.GetCell(message.IsSentByMe ? my_textCellViewPrefab : other_textCellViewPrefab);
        cell.Node.Name = $"Cell {dataIndex}";
        cell.SetData(row, mMaxBubbleWidth);
        if (dataIndex == mNewRow)
        {
            mNewRow = null;
            cell.Pop();
        }
        return cell;
    }

    void OnInputSubmit(string text)
    {
        bool isEmpty = string.IsNullOrWhiteSpace(text);
        bool isConnected = ChatManager.Instance is { IsConnected: true };
        if (!isEmpty && !isConnected)
        {
            QZPopUpManager.Instance?.ShowFadingPopup(QZ_UI_Screen_Strings.CHECK_CONNECTION_MSG, kOfflineNoticeTime);
            textInputField.Focus();
            return;
        }
        textInputField.SetSilently("");
        OnInputChange("");
        textInputField.Focus();
        if (isEmpty || chatChannel == null) return;
        if (FilterBadWords(text) is not { } allowedText) return;
        var message = new FriendMessageDetails(
            VLSDKManager.PlayerDisplayName, VLSDKManager.PlayerId, allowedText, VLSDKManager.CurrentPlayerGame?.EquippedDict, deeplinkAction: null);
        ChatManager.Instance?.SendChatMessage(chatChannel, message);
    }

    /// <summary>Masks bad words if the settings want that. Returns null if the message mustn't be sent at all.</summary>
    static string? FilterBadWords(string text)
    {
        GameSettingsConfig settings = GameSettingsManager.ConfigDetails;
        if (!settings.EnableBadWordFilter) return text;
        if (settings.DropFilteredMessages && sFilter.Value.Hits(text)) return null;
        return sFilter.Value.Mask(text);
    }

    void OnInputChange(string text) => m_textMaxChar.Text = string.Create(CultureInfo.InvariantCulture, $"{text.Length}/{Limit}");
}
