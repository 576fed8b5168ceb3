using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>The row of somebody who watches my lobby; the host can give him a place.</summary>
public sealed class LobbySpectatorCellView : LobbyPersonCellView
{
    [Field] Node m_sendGameInviteIcon = null!, m_gameInviteSentIcon = null!;

    static bool HasPlace => (Game.GameData.GetInGamePlayers()?.Count ?? 0) < Game.GameData.GetMaxNeeded();

    protected override void SetRowUI()
    {
        m_rowBtn.Enabled = m_sendGameInviteIcon.Active = Game.GameData.IsHost() && HasPlace;
        m_gameInviteSentIcon.Active = false;
    }

    protected override void OnRowClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_sendGameInviteIcon, AudioClipHandler.ClickDefault, () =>
    {
        if (mCurrentPlayer is not { } spectator || !HasPlace) return;
        int userId = spectator.Player.PlayerIds()?.SFSUserId ?? (spectator.Person as Player)?.SfsUserId ?? 0;
        Game.SFS.JoinASpectatorAsPlayer(userId, spectator.Player?.Id ?? "");
        (m_rowBtn.Enabled, m_sendGameInviteIcon.Active, m_gameInviteSentIcon.Active) = (false, false, true);
    });
}
