using Protocol.Rooms;

namespace Client;

/// <summary>A squad member with their name, on the screens of Pool Party.</summary>
public sealed class DPGUIPlayer : Component
{
    static readonly Color sMyNameColor = Color.Parse("#8BE04E")!.Value;

    [Field] Skeleton m_playerAvatar = null!;
    [Field] Label m_playerNameTxt = null!;
    [Field] Node m_myPlayerIndicator = null!, m_arrowIndicator = null!;
    [Field] Panel? m_teamColorIndicator;
    /// <summary>Number of characters that fit on the name plate.</summary>
    [Field] int mNameLength = 7;
    /// <summary>Other nodes that are shown only if there is a player, such as the name plate.</summary>
    [Field] List<Node> mParts = [];

    public void IntializeDPGPlayer(Actor? player, Color teamColor, string animStateName, bool shouldLoop)
    {
        Node.Active = player is not null;
        foreach (var part in mParts) part.Active = player is not null;
        if (player is null) return;
        bool isMe = player.IsMe();
        m_playerNameTxt.Text = Label.Escape(QZ_UtilityClass.GetShortenedString(player.Avatar()?.DisplayName ?? "", mNameLength));
        m_playerNameTxt.Color = isMe ? sMyNameColor : Color.White;
        m_myPlayerIndicator.Active = m_arrowIndicator.Active = isMe;
        if (m_teamColorIndicator != null) m_teamColorIndicator.Color = teamColor;
        AvatarManager.Instance.SetActorCustomization(player, m_playerAvatar, animStateName, shouldLoop).Forget();
    }
}
