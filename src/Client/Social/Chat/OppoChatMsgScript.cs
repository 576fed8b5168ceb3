namespace Client;

/// <summary>One line of a chat: mine on the right, the others' on the left with their hero.</summary>
public sealed class OppoChatMsgScript : Component
{
    const float kPadding = 26, kNameHeight = 34;

    [Field] Node m_OppContainer = null!;
    [Field] Label txt_o_Name = null!;
    [Field] Label txt_o_Msg = null!;
    [Field] Image? img_o_Voted;
    [Field] Image imgOppAvatar = null!;
    [Field] Node m_MeContainer = null!;
    [Field] Label txt_m_Msg = null!;
    [Field] float mWidest = 430;

    public void SetChat(string playerId, string sMsg, bool isVoteMsg, bool isVoted)
    {
        m_OppContainer.Active = m_MeContainer.Active = false;
        var game = GameManager.GetInstance();
        var (player, actor) = (game.GameData.GetPlayerById(playerId), game.GameData.State.GetActorPlayer(playerId));
        if (player is null && actor is null) return;
        if (player?.IsMe ?? actor.IsMe())
        {
            m_MeContainer.Active = true;
            Fit(txt_m_Msg, sMsg, 0);
            return;
        }
        m_OppContainer.Active = true;
        txt_o_Name.Text = Label.Escape(player?.Avatar?.DisplayName ?? actor.Avatar()?.DisplayName ?? "");
        if (img_o_Voted != null) img_o_Voted.Node.Active = isVoted;
        if (game.HeroManager?.BuildHeroConfigWithHeroId(game.GetHeroAndSkinIds(player, actor).HeroId ?? "") is { } hero) IconManager.Instance.SetHeroIcon(imgOppAvatar, hero.HeroName, true);
        Fit(txt_o_Msg, sMsg, kNameHeight);
    }

    /// <summary>The row is as high as its words need.</summary>
    void Fit(Label words, string message, float above)
    {
        words.Text = Label.Escape(message);
        float height = words.HeightFor(mWidest - kPadding * 2);
        Rect.Size = Rect.Size with { Y = height + kPadding * 2 + above };
    }
}
