/*
 * Show mirrors the skeleton for a flipped figure, starts its looping clip and turns the ring on
 * only for the local player; Dance then replaces the clip on track 0.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>Somebody of a squad as he stands on a screen.</summary>
public sealed class SquadFigureView : Component
{
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Node m_ringImage = null!;

    public void Show(Player player, string clip, bool isFlipped)
    {
        m_playerAvatar.ScaleX = isFlipped ? -1 : 1;
        m_playerAvatar.Show(m_playerNameTxt, player, clip, true);
        m_ringImage.Active = player.IsMe;
    }

    public void Dance(string clip) => m_playerAvatar.Play(0, clip, true);
}
