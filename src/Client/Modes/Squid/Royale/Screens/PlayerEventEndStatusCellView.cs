/*
 * Shows one player's state on a screen that can be filled again and again:
 * InitializePlayerStatusView sets up a living player or a dark screen, and ShowDeadAnimation later
 * crosses the player out.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>A television on the result wall: shows a player, a cross for an eliminated one, or nothing.</summary>
public sealed class PlayerEventEndStatusCellView : Component
{
    const float kFadeTime = 0.2f, kRedAlpha = 0.7f;

    [Field] Node m_onState = null!, m_screenOffState = null!, m_crossMark = null!, m_playerNameHolder = null!;
    [Field] Skeleton m_playerSkeleton = null!;
    [Field] Image m_coloredBg = null!, m_redDeadBg = null!;
    [Field] Label m_playerName = null!;
    [Field] Color m_aliveBgColor, m_deadbgColor;

    public void InitializePlayerStatusView(Player? player, string playerName)
    {
        m_onState.Active = player != null;
        m_screenOffState.Active = player == null;
        // From here on, undoes what ShowDeadAnimation has changed, since the same cell is filled
        // again for a later result.
        m_crossMark.Active = false;
        m_coloredBg.Color = m_aliveBgColor;
        m_redDeadBg.Alpha = 0;
        m_playerSkeleton.Alpha = 1;
        m_playerNameHolder.Active = playerName.Length > 0;
        m_playerName.Text = playerName;
        if (player != null) m_playerSkeleton.ShowPlain(player, "mug_shot_claw_click", loop: false);
    }

    public void ShowDeadAnimation()
    {
        m_coloredBg.Color = m_deadbgColor;
        m_crossMark.Active = true;
        m_playerNameHolder.Active = false;
        m_playerSkeleton.FadeTo(0, kFadeTime);
        // A red flash: it rises to 0.7 within 0.2 seconds, then vanishes at once and leaves the
        // background in m_deadbgColor.
        m_redDeadBg.FadeTo(kRedAlpha, kFadeTime).OnEnd(() => m_redDeadBg.Alpha = 0);
    }
}
