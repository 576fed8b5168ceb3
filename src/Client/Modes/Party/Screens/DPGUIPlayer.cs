using Protocol.Rooms;

namespace Client;

/// <summary>A member of a squad with his name, on the screens of a party.</summary>
public sealed class DPGUIPlayer : Component
{
    static readonly Color sMine = Color.Parse("#8BE04E")!.Value;

    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Node m_myPlayerIndicator = null!, m_arrowIndicator = null!;
    [Field] Panel? m_teamColorIndicator;
    /// <summary>What his plate holds.</summary>
    [Field] int mNameLength = 7;
    /// <summary>Cheering while others sulk would be odd: all that show his name hide with him.</summary>
    [Field] List<Node> mParts = [];

    public void IntializeDPGPlayer(Actor? player, Color teamColor, string animStateName, bool shouldLoop)
    {
        Node.Active = player is not null;
        foreach (var part in mParts) part.Active = player is not null;
        if (player is null) return;
        bool isMe = player.IsMe();
        m_playerNameTxt.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(player.Avatar()?.DisplayName ?? "", mNameLength));
        m_playerNameTxt.Color = isMe ? sMine : Color.White;
        m_myPlayerIndicator.Active = m_arrowIndicator.Active = isMe;
        if (m_teamColorIndicator != null) m_teamColorIndicator.Color = teamColor;
        AvatarManager.Instance.SetActorCustomization(player, m_playerAvatar, animStateName, shouldLoop).Forget();
    }
}
