using Protocol.Rooms;

namespace Client;

/// <summary>A player of the room as he stands on a screen, with his name; a ring marks me.</summary>
public sealed class PlayerAvatarAndNameView : Component
{
    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Node m_ringImage = null!;

    public void InitializePlayer(Player player, string animationName, bool flip)
    {
        m_playerAvatar.ScaleX = flip ? -1 : 1;
        m_playerAvatar.Show(m_playerNameTxt, player, animationName, true);
        m_ringImage.Active = player.IsMe;
    }

    public void SetAnimState(string animationName) => m_playerAvatar.Play(0, animationName, true);
}
