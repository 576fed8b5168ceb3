using Client;
using Protocol.Rooms.Classic;
using Tarsel.Analytics;
using Tarsel.Chat;

namespace QZ.UI.Chat;

/// <summary>A chat message: a bubble that fits the text, beside the sender's avatar.</summary>
public sealed class TextChatCellView : BaseCellView
{
    const float kPadding = 46, kSpareWidth = 2, kExtraHeight = 55, kPopTime = 0.2f, kPopStartScale = 0.7f;

    /// <summary>Shown as it is, without translation, if a message has no sender name.</summary>
    const string kUnknownName = "other_player_name";

    [Field] Label m_playerNameText = null!;
    [Field] Label m_rowTxt = null!;
    [Field] Node m_cellContent = null!;
    [Field] Button m_avatarBtn = null!;
    [Field] Skeleton mPlayerAvatarSpine = null!;

    ChatData rowData = null!;

    /// <summary>Height of a bubble with this text, if the bubble may be <paramref name="maxWidth"/> wide. Uses <paramref name="ruler"/> to measure.</summary>
    public static float HeightFor(Label ruler, string words, float maxWidth)
    {
        ruler.Text = Label.Escape(words);
        return ruler.HeightFor(maxWidth - kPadding) + kExtraHeight;
    }

    protected override void OnCreated() => m_avatarBtn.Tapped += ShowPlayerProfile;

    public void SetData(ChatData row, float maxWidth)
    {
        rowData = row;
        SetMessageText(row.ChatMessage!);
        SetPlayerNameText(row.ChatMessage!);
        float textWidth = MathF.Max(m_rowTxt.WantedWidth, m_playerNameText.WantedWidth);
        // Without the spare width, rounding could wrap the last word.
        m_cellContent.Rect!.Size = new(MathF.Min(textWidth + kPadding + kSpareWidth, maxWidth), row.CellSize);
        m_cellContent.Scale = Vector2.One;
        // The cell may have shown another player before.
        AvatarManager.Instance.InitializeSpineCharacter(row.SenderAvatar ?? new Avatar(), mPlayerAvatarSpine, applySkin: true);
    }

    void SetMessageText(IChatMessage message) => m_rowTxt.Text = Label.Escape(message.MessageForDisplay.Trim());

    void SetPlayerNameText(IChatMessage message)
    {
        string name = message.SenderName.Trim();
        if (message.IsSentByMe) m_playerNameText.Term = "You";
        else m_playerNameText.Text = Label.Escape(name.Length > 0 ? name : kUnknownName);
    }

    /// <summary>Plays the animation for a new message.</summary>
    public void Pop()
    {
        m_cellContent.Scale = new(kPopStartScale);
        m_cellContent.ScaleTo(1, 1, kPopTime).With(Ease.OutBack);
    }

    void ShowPlayerProfile()
    {
        IChatMessage? message = rowData.ChatMessage;
        Avatar? avatar = rowData.SenderAvatar;
        if (message is null || message.IsSentByMe || avatar is null) return;
        var stranger = VLUser.GetUser(message.SenderId, message.SenderName, picUrl: "", lastSigninTime: 0, OnlineStatus.Online);
        var friend = VLFriendManager.Instance.GetFriendDetails(VLConstants.ClientGameId, message.SenderId);
        QZPopUpManager.Instance?.ShowPlayerProfileInfoScreen(
            new PlayerProfileInfo(friend ?? stranger, isMyPlayer: false, avatar, player: null, game: null));
        QZGameAnalyticsDataHandler.LogUIInteractionEvent("Player_Profile", GetUIInterActionLocation(), "Player_Profile", "Friends");
    }

    string GetUIInterActionLocation()
    {
        string channel = rowData.ChatMessage!.ChannelId;
        if (channel == ChatManager.GLOBAL_CHANNEL_NAME) return "InboxGlobal";
        return channel == CountryFlagDetailManager.CurrentSelectedCountry ? "InboxCountry" : "";
    }
}
