namespace Client;

/// <summary>One line of a chat: mine on the right, the others' on the left with their hero.</summary>
public sealed class OppoChatMsgScript : Component
{
    const float kAround = 44, kAbove = 55, kBetween = 8, kVote = 56, kInk = 0.46f;

    static readonly Color sInk = Color.Parse("#21184A")!.Value;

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

    /// <summary>The account whose words these are; empty for a vote.</summary>
    public string SpeakerId { get; private set; } = "";

    /// <summary>False if nobody here is known by that id.</summary>
    public bool SetChat(string playerId, string sMsg, bool isVoteMsg, bool isVoted)
    {
        m_OppContainer.Active = m_MeContainer.Active = m_VoteContainer.Active = false;
        var game = GameManager.GetInstance();
        var (player, actor) = (game.GameData.GetPlayerById(playerId), game.GameData.State.GetActorPlayer(playerId));
        if (player is null && actor is null) return false;
        string name = Label.Escape(player?.Avatar?.DisplayName ?? actor.Avatar()?.DisplayName ?? "");
        if (isVoteMsg)
        {
            SetChatForVote(name, sMsg);
            return true;
        }
        SpeakerId = player?.Id ?? actor.PlayerIds()?.SEId ?? "";
        bool isMine = player?.IsMe ?? actor.IsMe();
        (isMine ? m_MeContainer : m_OppContainer).Active = true;
        game.ShowHeroOf(player, actor, isMine ? imgMeAvatar : imgOppAvatar);
        var icon = isMine ? m_PlayerIconRef : o_PlayerIconRef;
        var color = game.GetColorOf(player, actor);
        if (player is null) icon.SetACSPlayer(color);
        else icon.SetPlayer(color, player.IsDead);
        txt_o_Name.Color = InkOf(color);
        if (isMine) SetChatForMe(sMsg);
        else SetChatForOppo(name, sMsg, isVoted);
        return true;
    }

    /// <summary>As dark as it must be to be read on paper.</summary>
    static Color InkOf(Color color)
    {
        while (0.3f * color.R + 0.59f * color.G + 0.11f * color.B > kInk) color = Color.Mix(color, sInk, 0.1f);
        return color;
    }

    void SetChatForVote(string name, string sMsg)
    {
        m_VoteContainer.Active = true;
        txt_v_Msg.Text = Util.GetFormattedLocalisedString(sMsg, name);
        Rect.Size = Rect.Size with { Y = kVote };
    }

    /// <summary>It is no vote that this line tells of, but the beginning of a meeting.</summary>
    public void ShowBell() => mUrn?.Sprite = Content.Get<Sprite>("bell");

    void SetChatForMe(string sMsg) => Fit(txt_m_Msg, sMsg, mMyBubble, 0);

    void SetChatForOppo(string name, string sMsg, bool isVoted)
    {
        txt_o_Name.Text = name;
        if (img_o_Voted != null) img_o_Voted.Node.Active = isVoted;
        Fit(txt_o_Msg, sMsg, mTheirBubble, txt_o_Name.WantedWidth);
    }

    /// <summary>The bubble is as wide and the row as high as the words need.</summary>
    void Fit(Label words, string message, Node bubble, float nameWidth)
    {
        words.Text = Label.Escape(message);
        float width = MathF.Min(mWidest, MathF.Max(words.WantedWidth, MathF.Max(nameWidth, kAround)) + kAround + 2);
        float height = words.HeightFor(width - kAround) + kAbove;
        bubble.Rect!.Size = new(width, height);
        Rect.Size = Rect.Size with { Y = height + kBetween };
    }
}
