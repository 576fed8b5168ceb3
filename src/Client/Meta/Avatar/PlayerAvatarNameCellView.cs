/*
 * Fills the cell with an escaped name, an optional highlight and a figure, which AvatarManager
 * shows in a task that is not awaited, hence the flip is set before it starts.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>List cell with a player's figure and name.</summary>
public sealed class PlayerAvatarNameCellView : BaseCellView
{
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Node m_playerHighlight = null!;

    public void InitializePlayer(IAvatar avatar, string animationName, bool loop, bool flip, bool highlight)
    {
        m_playerNameTxt.Text = Label.Escape(avatar.DisplayName);
        m_playerHighlight.Active = highlight;
        m_playerAvatar.StartFlipped = flip;
        AvatarManager.Instance.ShowPlayer(avatar, m_playerAvatar, animationName, loop).Forget();
    }
}
