namespace Client;

/// <summary>One line of a chat: mine on the right, the others' on the left with their hero.</summary>
public sealed class OppoChatMsgScript : Component
{
    const float kAround = 44, kAbove = 55, kBetween = 8, kVote = 56;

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
    [Field] float mWidest = 460;

    /// <summary>Behind the hero, and the small figure as which he walks about; the others' and mine.</summary>
    [Field] List<Graphic> mCards = [];
    [Field] List<Image> mFigures = [];
    [Field] Sprite mPumble = null!;
    [Field] Sprite mGhost = null!;

    public void SetChat(string playerId, string sMsg, bool isVoteMsg, bool isVoted)
    {
        m_OppContainer.Active = m_MeContainer.Active = m_VoteContainer.Active = false;
        var game = GameManager.GetInstance();
        var (player, actor) = (game.GameData.GetPlayerById(playerId), game.GameData.State.GetActorPlayer(playerId));
        if (player is null && actor is null) return;
        string name = Label.Escape(player?.Avatar?.DisplayName ?? actor.Avatar()?.DisplayName ?? "");
        if (isVoteMsg)
        {
            SetChatForVote(name, sMsg);
            return;
        }
        bool isMine = player?.IsMe ?? actor.IsMe();
        (isMine ? m_MeContainer : m_OppContainer).Active = true;
        string? heroId = game.GetHeroAndSkinIds(player, actor).HeroId;
        if (game.HeroManager?.BuildHeroConfigWithHeroId(heroId ?? "") is { } hero)
            IconManager.Instance.SetHeroIcon(isMine ? imgMeAvatar : imgOppAvatar, hero.HeroName, true);
        Color color = player is null ? GameManager.GetSquardColor(actor.PlayerIds()?.SquadId) : ClassicFigure.ColorOf(player);
        int side = isMine ? 1 : 0;
        mCards[side].Color = mFigures[side].Color = color;
        mFigures[side].Sprite = player is { IsDead: true } ? mGhost : mPumble;
        // Where heroes play as themselves, there is no such figure.
        mFigures[side].Node.Active = player is not null;
        if (isMine) SetChatForMe(sMsg);
        else SetChatForOppo(name, sMsg, isVoted);
    }

    void SetChatForVote(string name, string sMsg)
    {
        m_VoteContainer.Active = true;
        txt_v_Msg.Text = Util.GetFormattedLocalisedString(sMsg, name);
        Rect.Size = Rect.Size with { Y = kVote };
    }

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
