/*
 * Dresses a grid cell with a figure, name, ring and optional arrow. The two initialisers share
 * Show, ShowRing and ShowArrow and differ in their source: one takes a room player and picks the
 * ring colour by IsDevil, the other takes a bare avatar and colours as strings.
 */
using System.Collections;
using Protocol.Rooms;

namespace Client;

/// <summary>A player's figure in a grid, with his name, a ring and an arrow.</summary>
public sealed class PlayerAvatarAndNameView : PoolableGridCellView
{
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Node m_playerNameHolder = null!;
    [Field] Image m_ringImage = null!;
    [Field] Image? m_arrowHead;
    [Field] Color m_pumbleHighlightColor = Color.White;
    [Field] Color m_guradHighlightColor = Color.White;

    public void InitializePlayer(IPlayer player, string animationName, bool loop, bool flip, bool highlight, float scale, bool showName, bool showArrowHead, string arrowHeadColor)
    {
        // Without an avatar only the figure and name are skipped; ring and arrow are set either
        // way.
        if (player.PlayerAvatar is { } avatar) Show(avatar, animationName, loop, flip, scale, showName);
        ShowRing(highlight, player.IsDevil ? m_guradHighlightColor : m_pumbleHighlightColor);
        ShowArrow(showArrowHead, arrowHeadColor);
    }

    /// <param name="highlightColor">Empty: no ring.</param>
    /// <param name="arrowHeadColor">Empty: no arrow.</param>
    public void InitailizePlayer(IAvatar avatar, string animationName, bool loop, bool flip, string highlightColor, bool showName, float scale, string arrowHeadColor)
    {
        Show(avatar, animationName, loop, flip, scale, showName);
        // The string is converted even if it is empty and the ring stays hidden, so the converter
        // must cope with that.
        ShowRing(highlightColor != "", QZ_UtilityClass.GetColorFromHexa(highlightColor));
        ShowArrow(arrowHeadColor != "", arrowHeadColor);
    }

    /// <summary>
    /// As an iterator this does nothing until it is run as a coroutine. The delay counts from the
    /// start of the first animation; the second is then queued on the same track.
    /// </summary>
    public IEnumerator SetAnimState(string animationName, bool loop, string endAnimationName, bool loopEnd, float delay)
    {
        m_playerAvatar.Play(0, animationName, loop);
        yield return Wait.Seconds(delay);
        m_playerAvatar.Queue(0, endAnimationName, loopEnd);
    }

    void Show(IAvatar avatar, string animationName, bool loop, bool flip, float scale, bool showName)
    {
        m_playerNameTxt.Text = Label.Escape(avatar.DisplayName);
        m_playerNameHolder.Active = showName;
        m_playerAvatar.StartFlipped = flip;
        m_playerAvatar.Node.Scale = new(scale);
        // Not awaited: the method returns while the figure may still be loading, so flip and scale
        // are set beforehand.
        AvatarManager.Instance.ShowPlayer(avatar, m_playerAvatar, animationName, loop).Forget();
    }

    void ShowRing(bool isShown, Color color)
    {
        m_ringImage.Node.Active = isShown;
        m_ringImage.Color = color;
    }

    void ShowArrow(bool isShown, string color)
    {
        if (m_arrowHead == null) return;
        m_arrowHead.Node.Active = isShown;
        m_arrowHead.Color = QZ_UtilityClass.GetColorFromHexa(color);
    }
}
