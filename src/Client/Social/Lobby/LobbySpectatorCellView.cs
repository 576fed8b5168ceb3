/*
 * Offers a seat to a spectator, which only the host can do and only while the game has room.
 * SetRowUI decides this when the row is filled, and a tap swaps the invite icon for the sent icon.
 */
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Row for a spectator in the lobby. The host can give them a seat.</summary>
public sealed class LobbySpectatorCellView : LobbyPersonCellView
{
    [Field] Node m_sendGameInviteIcon = null!, m_gameInviteSentIcon = null!;

    protected override void SetRowUI()
    {
        m_rowBtn.Enabled = m_sendGameInviteIcon.Active = Game.GameData.IsHost() && !Game.GameData.IsFull();
        m_gameInviteSentIcon.Active = false;
    }

    protected override void OnRowClicked() => QZ_UtilityClass.ShowScaleDownAnimOnBtnClick(m_sendGameInviteIcon, AudioClipHandler.ClickDefault, () =>
    {
        // Checked again at the tap, as the game may have filled up since SetRowUI ran.
        if (mCurrentPlayer is not { } spectator || Game.GameData.IsFull()) return;
        Game.SFS.JoinASpectatorAsPlayer(spectator.SfsUserId, spectator.Player?.Id ?? "");
        m_rowBtn.Enabled = false;
        m_sendGameInviteIcon.Active = false;
        m_gameInviteSentIcon.Active = true;
    });
}
