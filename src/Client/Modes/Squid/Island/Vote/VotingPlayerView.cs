/*
 * Shows one voter with avatar, name and tick; the voting screen sets it up once and later finds it
 * by mCurrentPlayer to tick it.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A member of the voting squad, with a tick once they have voted.</summary>
public sealed class VotingPlayerView : Component
{
    const float kPopScale = 1.6f;

    [Field] Label m_PlayerName = null!;
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Image m_NameHolderBg = null!;
    [Field] Node m_highlightBg = null!, m_votedStatus = null!;

    public Player mCurrentPlayer { get; private set; } = null!;

    public void InitializePlayerVotingView(Player player, Color nameHolderColor)
    {
        mCurrentPlayer = player;
        m_playerAvatar.Show(m_PlayerName, player, "mug_shot_claw_click", loop: false);
        m_NameHolderBg.Color = nameHolderColor;
        m_highlightBg.Active = player.IsMe;
        // Players who voted before the screen opened get their tick at once, without the pop.
        m_votedStatus.Active = player.VotedFor is { Length: > 0 };
    }

    public void ShowVotedStatus(bool isVoted)
    {
        m_votedStatus.Active = isVoted;
        // Read before the enlargement, so that the tick jumps to 1.6 times its size and shrinks
        // back to exactly this scale in 0.25 seconds.
        var size = m_votedStatus.Scale;
        m_votedStatus.Scale = size * kPopScale;
        m_votedStatus.ScaleTo(size.X, size.Y, 0.25f);
    }
}
