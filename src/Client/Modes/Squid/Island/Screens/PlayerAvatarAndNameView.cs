/*
 * Fills a grid cell with a figure, its name, a ring and an optional arrow. One entry point takes a
 * player of the match and picks the ring's colour by role; the other takes any avatar and colours
 * given as text. Both set the layout through Arrange, then the figure and name, then the ring.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>A player's figure and name. A ring or an arrow can mark the player.</summary>
public sealed class PlayerAvatarAndNameView : PoolableGridCellView
{
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Image m_ringImage = null!;
    [Field] Image? m_arrowHead;
    [Field] Color m_pumbleHighlightColor = Color.White;
    [Field] Color m_guradHighlightColor = Color.White;

    public void InitializePlayer(Player player, string animationName, bool loop, bool flip, bool highlight, float scale,
        bool showName = true, bool showArrowHead = false, string arrowHeadColor = "")
    {
        Arrange(flip, scale, showName, showArrowHead, arrowHeadColor);
        m_playerAvatar.Show(m_playerNameTxt, player, animationName, loop);
        // The guards of the island have the role of devils.
        ShowRing(highlight, player.IsDevil ? m_guradHighlightColor : m_pumbleHighlightColor);
    }

    /// <param name="highlightColor">Colour of the ring; empty for none.</param>
    public void InitailizePlayer(
        IAvatar avatar, string animationName, bool loop, bool flip, string highlightColor, bool showName, float scale, string arrowHeadColor)
    {
        // The colour doubles as the switch: an empty text hides the arrow, and any other shows it.
        Arrange(flip, scale, showName, showArrowHead: arrowHeadColor != "", arrowHeadColor);
        m_playerNameTxt.Text = Label.Escape(avatar.DisplayName);
        // Not awaited, so the ring is set without waiting for the figure to finish.
        AvatarManager.Instance.ShowPlayer(avatar, m_playerAvatar, animationName, loop).Forget();
        ShowRing(highlightColor != "", QZ_UtilityClass.GetColorFromHexa(highlightColor));
    }

    /// <summary>
    /// Has to be run as a routine. The end animation is queued only once the delay, in seconds, has
    /// passed since the first one started.
    /// </summary>
    public IEnumerator SetAnimState(string animationName, bool loop, string endAnimationName, bool loopEnd, float delay)
    {
        m_playerAvatar.Play(track: 0, animationName, loop);
        yield return Wait.Seconds(delay);
        m_playerAvatar.Queue(track: 0, endAnimationName, loopEnd);
    }

    void Arrange(bool flip, float scale, bool showName, bool showArrowHead, string arrowHeadColor)
    {
        m_playerNameTxt.Node.Active = showName;
        // Mirrors the figure apart from its size: flipped at scale 0.5, the skeleton gets -1 and
        // its node 0.5.
        m_playerAvatar.ScaleX = flip ? -1 : 1;
        m_playerAvatar.Node.Scale = new(scale);
        // Cells without an arrow stop here, so anything that concerns all cells must come before
        // this line.
        if (m_arrowHead == null) return;
        m_arrowHead.Node.Active = showArrowHead;
        m_arrowHead.Color = QZ_UtilityClass.GetColorFromHexa(arrowHeadColor);
    }

    void ShowRing(bool isShown, Color color)
    {
        m_ringImage.Node.Active = isShown;
        m_ringImage.Color = color;
    }
}
