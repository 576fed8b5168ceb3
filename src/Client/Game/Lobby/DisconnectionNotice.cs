using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Tells players why they are no longer in their room.</summary>
public static class DisconnectionNotice
{
    public static void Show(DisconnectionReason reason)
    {
        if (QZPopUpManager.Instance is not { } popups) return;
        switch (reason)
        {
            case DisconnectionReason.USER_REQUESTED_LEAVE:
                return;
            case DisconnectionReason.EVICT_KICKED:
                popups.ShowKickOutPopUp();
                return;
            case DisconnectionReason.GAME_NO_LONGER_EXISTS:
                // Hides the active popup even if the alert doesn't open, as happens while received items are shown over the results.
                popups.HideCurrentActivePopUp(hideStore: false);
                popups.ShowDefaultAlertWithBackToGameOptionScreen(ScriptLocalization.Get("GAME_NO_LONGER_EXISTS"), bAllowCloseOnBtnTap: false);
                return;
        }
        string message = reason switch
        {
            DisconnectionReason.CONNECTION_FAILED or DisconnectionReason.APP_BACKGROUNDED or DisconnectionReason.CONNECTION_TIMED_OUT => LOST_CONNECTION,
            // The connection is fine: the player was idle.
            DisconnectionReason.EVICT_INACTIVE_FOR_LONG => CoreEvent.DisconnectionReasonLocalizedMsg(reason),
            DisconnectionReason.EVICT_HIGH_LATENCY => ScriptLocalization.Get("High Latency, disconnecting.Please switch to a different server"),
            _ => reason.ToString().Replace('_', ' '),
        };
        popups.ShowDefaultAlertWithBackToGameOptionScreen(message);
    }
}
