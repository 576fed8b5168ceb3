namespace Client;

/// <summary>A row in the chat of a room: a message with its sender's hero, or a notice about a vote or a new meeting.</summary>
public sealed class OppoChatMsgScript : Component
{
    const float kPadding = 44, kMinTextWidth = 44, kSpareWidth = 2, kExtraHeight = 55, kSpacing = 8, kVoteHeight = 56, kMaxBrightness = 0.46f;

    static readonly Color sDarkInk = Color.Parse("#21184A")!.Value;

    [Field] Node m_OppContainer = null!;
    [Field] Label txt_o_Name = null!;
    [Field] Label txt_o_Msg = null!;
    [Field] Image? img_o_Voted;
    [Field] Image imgOppAvatar = null!;
    [Field] Node mTheirBubble = null!;
    [Field] Node m_MeContainer = null!;
    [Field] Label txt_m_Msg = null!;
    [Field] Image imgMeAvatar = null!;
    [Field] Node mMyBubble = null!;
    [Field] Node m_VoteContainer = null!;
    [Field] Label txt_v_Msg = null!;
    [Field] Image? mUrn;
    [Field] float mWidest = 460;

    [Field] PlayerIconForChat o_PlayerIconRef = null!, m_PlayerIconRef = null!;

    /// <summary>Account id of the sender; empty for a notice.</summary>
    public string SpeakerId { get; private set; } = "";

    /// <summary>Fills the row. Returns false if the room has no player with this id.</summary>
    public bool SetChat(string playerId, string sMsg, bool isVoteMsg, bool isVoted)
    {
        m_OppContainer.Active = false;
        m_MeContainer.Active = false;
        m_VoteContainer.Active = false;
        var game = GameManager.GetInstance();
        // Classic rooms know the sender as a player, all others as an actor.
        var player = game.GameData.GetPlayerById(playerId);
        var actor = game.GameData.State.GetActorPlayer(playerId);
        if (player is null && actor is null) return false;
        string name = Label.Escape(player?.Avatar?.DisplayName ?? actor.Avatar()?.DisplayName ?? "");
        if (isVoteMsg)
        {
            SetChatForVote(name, sMsg);
            return true;
        }
        SpeakerId = player?.Id ?? actor.PlayerIds()?.SEId ?? "";
        bool isMine = player?.IsMe ?? actor.IsMe();
        var (container, avatar, icon) = isMine
            ? (m_MeContainer, imgMeAvatar, m_PlayerIconRef)
            : (m_OppContainer, imgOppAvatar, o_PlayerIconRef);
        container.Active = true;
        game.ShowHeroOf(player, actor, avatar);
        var color = game.GetColorOf(player, actor);
        if (player is null) icon.SetACSPlayer(color);
        else icon.SetPlayer(color, player.IsDead);
        txt_o_Name.Color = ReadableColor(color);
        if (isMine) SetChatForMe(sMsg);
        else SetChatForOppo(name, sMsg, isVoted);
        return true;
    }

    /// <summary>Darkens the colour of a player until it can be read on the light bubble.</summary>
    static Color ReadableColor(Color color)
    {
        while (Brightness(color) > kMaxBrightness) color = Color.Mix(color, sDarkInk, 0.1f);
        return color;
    }

    /// <summary>How bright a colour looks, from 0 to 1.</summary>
    static float Brightness(Color color) => 0.3f * color.R + 0.59f * color.G + 0.11f * color.B;

    void SetChatForVote(string name, string sMsg)
    {
        m_VoteContainer.Active = true;
        txt_v_Msg.Text = Util.GetFormattedLocalisedString(sMsg, name);
        Rect.Size = Rect.Size with { Y = kVoteHeight };
    }

    /// <summary>Shows a bell instead of the ballot box, for the notice that a meeting has begun.</summary>
    public void ShowBell() => mUrn?.Sprite = Content.Get<Sprite>("bell");

    void SetChatForMe(string sMsg) => Fit(txt_m_Msg, sMsg, mMyBubble, nameWidth: 0);

    void SetChatForOppo(string name, string sMsg, bool isVoted)
    {
        txt_o_Name.Text = name;
        if (img_o_Voted != null) img_o_Voted.Node.Active = isVoted;
        Fit(txt_o_Msg, sMsg, mTheirBubble, txt_o_Name.WantedWidth);
    }

    /// <summary>Sets the text, and fits the size of the bubble and the row to it.</summary>
    void Fit(Label words, string message, Node bubble, float nameWidth)
    {
        words.Text = Label.Escape(message);
        float textWidth = MathF.Max(words.WantedWidth, MathF.Max(nameWidth, kMinTextWidth));
        // Without the spare width, rounding could wrap the last word.
        float width = MathF.Min(mWidest, textWidth + kPadding + kSpareWidth);
        float height = words.HeightFor(width - kPadding) + kExtraHeight;
        bubble.Rect!.Size = new(width, height);
        Rect.Size = Rect.Size with { Y = height + kSpacing };
    }
}
