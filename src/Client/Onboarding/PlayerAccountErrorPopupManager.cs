/*
 * Turns session errors into an alert in the shared default dialog and keeps the latest recorded
 * error until it is answered. The session listener passes errors to OnSessionError, which records
 * them and calls ShowErrorPopup; a repeating check reopens the alert if the record is still there
 * but the dialog is gone. Button taps clear the record first, then run the error's callback. A
 * successful sign-in clears the record and closes the alert.
 */
using Api;

namespace Client;

/// <summary>Shows an alert when the server refuses the player's account or session.</summary>
public sealed class PlayerAccountErrorPopupManager : Component
{
    /// <summary>
    /// Tells this alert apart from others that use the same dialog screen, both when checking
    /// whether it is open and when closing it.
    /// </summary>
    const string PLAYER_ACCOUNT_ERROR_POPUP = "ACCOUNT_ERROR";
    const float kCheckInterval = 1;

    /// <summary>The error that the player has not answered yet; null if there is none. It is shown again if another alert has taken its place.</summary>
    static readonly PlayerOwned<VLErrorPopupDetails?> sUnanswered = new();

    /// <summary>
    /// False if the dialog isn't there or if it currently shows an alert with another id.
    /// </summary>
    public static bool isErrorPopUpShowing =>
        UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { UniqueIdOfScreen: PLAYER_ACCOUNT_ERROR_POPUP };

    protected override void OnCreated()
    {
        VLSessionErrorListener.Init(OnSessionError);
        GameActionManager.SDKActions.OnSessionResponse += OnSessionResponse;
        Schedule(ShowAgain, after: kCheckInterval, every: kCheckInterval);
    }

    protected override void OnDestroyed() => GameActionManager.SDKActions.OnSessionResponse -= OnSessionResponse;

    /// <summary>Closes the alert once the player is signed in again.</summary>
    static void OnSessionResponse(VLAPIResponse<VLPlayerProfile> response, string token, bool forceSession)
    {
        if (response.IsSuccess && VLSDKManager.IsPlayerLoggedIn) Close();
    }

    /// <summary>Called when the server refuses the account or session. While the game is starting, the loading screen shows errors itself.</summary>
    static void OnSessionError(VLErrorPopupDetails popupDetails)
    {
        if (!VLSDKManager.IsPlayerLoggedIn) return;
        // Must run before ShowErrorPopup, which would make the check true. While an error alert is
        // open, a further error neither replaces the record nor is shown.
        if (!isErrorPopUpShowing) sUnanswered.Value = popupDetails;
        ShowErrorPopup(popupDetails, canCloseViaBackButton: true);
    }

    static void ShowAgain()
    {
        if (sUnanswered.Value is not { } details) return;
        // Returning keeps the record, so the next check, a second later, tries again.
        if (UIManager.Instance is not { } screens || screens.IsBusy || screens.IsLoading) return;
        if (!screens.IsOpen(ScreenId.DefaultAlertDialogId)) ShowErrorPopup(details, canCloseViaBackButton: true);
    }

    /// <summary>Marks an error as answered, unless its alert stays open after a tap.</summary>
    static void MarkAnswered(VLErrorPopupDetails popupDetails)
    {
        // With CloseOnTap false the record stays, and ShowAgain can reopen the alert if another
        // one displaces it.
        if (popupDetails.CloseOnTap) sUnanswered.Value = null;
    }

    /// <summary>Shows an error, unless another one is still open.</summary>
    public static void ShowErrorPopup(VLErrorPopupDetails popupDetails, bool canCloseViaBackButton)
    {
        if (isErrorPopUpShowing) return;
        // Without a text for the negative button there is no decline action either.
        Action? decline = string.IsNullOrEmpty(popupDetails.NegBtnText) ? null : Decline;
        var info = new DefaultAlertInfo
        {
            message = popupDetails.Message,
            allowCloseOnBtnTap = popupDetails.CloseOnTap,
            canCloseViaBackButton = canCloseViaBackButton,
            uniqueIdForScreen = PLAYER_ACCOUNT_ERROR_POPUP,
            onCloseBtnClicked = () => MarkAnswered(popupDetails),
        };
        // Swapping moves text and action together. With PosBtnText "Retry" and NegBtnText "Quit",
        // the positive slot shows "Quit" and still reports false to the callback.
        if (popupDetails.SwapBtnPos)
        {
            info.onClickOfPosBtn = decline;
            info.posBtnText = popupDetails.NegBtnText;
            info.onClickOfNegBtn = Accept;
            info.negBtnText = popupDetails.PosBtnText;
        }
        else
        {
            info.onClickOfPosBtn = Accept;
            info.posBtnText = popupDetails.PosBtnText;
            info.onClickOfNegBtn = decline;
            info.negBtnText = popupDetails.NegBtnText;
        }
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(info);

        void Accept()
        {
            // Clearing comes before the callback, so that an error recorded during the callback
            // isn't wiped.
            MarkAnswered(popupDetails);
            Confirm(popupDetails);
        }

        void Decline()
        {
            MarkAnswered(popupDetails);
            popupDetails.PopupBtnClickCallback?.Invoke(false);
        }
    }

    public static void Close()
    {
        // Cleared as well as closed, since ShowAgain would otherwise bring the alert back.
        sUnanswered.Value = null;
        QZ_DefaultAlertDialog.Close(PLAYER_ACCOUNT_ERROR_POPUP);
    }

    static void Confirm(VLErrorPopupDetails popupDetails)
    {
        popupDetails.PopupBtnClickCallback?.Invoke(true);
        bool hasOtherDeviceTakenOver = popupDetails.ErrorCode is ErrorCode.PlayerCreatesessionSessionMismatch
            or ErrorCode.PlayerRegisterprofileSessionMismatch
            or ErrorCode.PlayerValidatesessionSessionMismatch
            or ErrorCode.PlayerRestoreprofileSessionMismatch;
        // For other error codes, the callback is all that a confirmation does.
        if (!hasOtherDeviceTakenOver) return;
        // Outside the main menu scene, the player is first taken out of the game lobby and back to
        // the home screen.
        if (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName)
        {
            MenuNavigation.CloseScreens();
            GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
            QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: true, ScreenId.HomeScreenId)
            {
                shouldLeaveGameLobby = true,
                leaveGameReason = Protocol.Rooms.LeaveGameReason.CLIENT_REQUESTED_LEAVE,
            });
        }
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
    }
}
