using Protocol.Rooms;

namespace Client;

/// <summary>One line that somebody says during a match: a bubble that pales and is gone after a while.</summary>
public sealed class ChatBubbleMsgScript : Component
{
    const float kPerCharacter = 18, kAround = 180, kWidest = 600, kLowest = 110, kBesideWords = 132, kAboveWords = 62;
    const float kLives = 7, kBodyStarts = 0.75f, kBodyEnds = 0.15f, kWordsEnd = 0.5f, kIconEnds = 0.2f;

    [Field] Panel m_OppContainer = null!;
    [Field] Panel mIconBack = null!;
    [Field] Image o_PlayerIconRef = null!;
    [Field] Label txt_o_Name = null!, txt_o_Msg = null!;

    /// <returns>False if nobody in the room has that id: then there is nothing to show.</returns>
    public bool SetChat(string playerId, string sMsg)
    {
        var game = GameManager.GetInstance();
        var (player, actor) = (game.GameData.GetPlayerById(playerId), game.GameData.State.GetActorPlayer(playerId));
        if (player is null && actor is null) return false;
        txt_o_Name.Text = Label.Escape(player?.Avatar?.DisplayName ?? actor.Avatar()?.DisplayName ?? "");
        txt_o_Msg.Text = Label.Escape(sMsg);
        float width = MathF.Min(kWidest, kPerCharacter * sMsg.Length + kAround);
        Rect.Size = new(width, MathF.Max(kLowest, txt_o_Msg.HeightFor(width - kBesideWords) + kAboveWords));
        mIconBack.Color = game.GetColorOf(player, actor);
        game.ShowHeroOf(player, actor, o_PlayerIconRef);
        Pale();
        return true;
    }

    /// <summary>Slowly at first: one must be able to read it.</summary>
    void Pale()
    {
        m_OppContainer.Alpha = kBodyStarts;
        m_OppContainer.FadeTo(kBodyEnds, kLives).With(Ease.InCubic);
        txt_o_Name.FadeTo(kWordsEnd, kLives).With(Ease.InCubic);
        txt_o_Msg.FadeTo(kWordsEnd, kLives).With(Ease.InCubic);
        mIconBack.FadeTo(kIconEnds, kLives).With(Ease.InCubic);
        o_PlayerIconRef.FadeTo(kIconEnds, kLives).With(Ease.InCubic).OnEnd(() => Node.Destroy());
    }
}
