using Protocol.Rooms;

namespace Client;

/// <summary>A chat message during a match: a bubble that fades out and removes itself.</summary>
public sealed class ChatBubbleMsgScript : Component
{
    const float kWidthPerCharacter = 18, kBaseWidth = 180, kMaxWidth = 600, kMinHeight = 110, kHorizontalPadding = 132, kVerticalPadding = 62;
    const float kLifetime = 7, kBodyStartAlpha = 0.75f, kBodyEndAlpha = 0.15f, kTextEndAlpha = 0.5f, kIconEndAlpha = 0.2f;

    [Field] Panel m_OppContainer = null!;
    [Field] Panel mIconBack = null!;
    [Field] Image o_PlayerIconRef = null!;
    [Field] Label txt_o_Name = null!, txt_o_Msg = null!;

    /// <returns>False if no player in the room has that id.</returns>
    public bool SetChat(string playerId, string sMsg)
    {
        var game = GameManager.GetInstance();
        // Classic rooms know the sender as a player, all others as an actor.
        var player = game.GameData.GetPlayerById(playerId);
        var actor = game.GameData.State.GetActorPlayer(playerId);
        if (player is null && actor is null) return false;
        txt_o_Name.Text = Label.Escape(player?.Avatar?.DisplayName ?? actor.Avatar()?.DisplayName ?? "");
        txt_o_Msg.Text = Label.Escape(sMsg);
        float width = MathF.Min(kMaxWidth, kWidthPerCharacter * sMsg.Length + kBaseWidth);
        Rect.Size = new(width, MathF.Max(kMinHeight, txt_o_Msg.HeightFor(width - kHorizontalPadding) + kVerticalPadding));
        mIconBack.Color = game.GetColorOf(player, actor);
        game.ShowHeroOf(player, actor, o_PlayerIconRef);
        FadeOut();
        return true;
    }

    /// <summary>Fades slowly at first, so that the message can be read.</summary>
    void FadeOut()
    {
        m_OppContainer.Alpha = kBodyStartAlpha;
        m_OppContainer.FadeTo(kBodyEndAlpha, kLifetime).With(Ease.InCubic);
        txt_o_Name.FadeTo(kTextEndAlpha, kLifetime).With(Ease.InCubic);
        txt_o_Msg.FadeTo(kTextEndAlpha, kLifetime).With(Ease.InCubic);
        mIconBack.FadeTo(kIconEndAlpha, kLifetime).With(Ease.InCubic);
        o_PlayerIconRef.FadeTo(kIconEndAlpha, kLifetime).With(Ease.InCubic).OnEnd(() => Node.Destroy());
    }
}
