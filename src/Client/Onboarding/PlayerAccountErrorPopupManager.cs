using Api;

namespace Client;

/// <summary>Tells players that their account or session can't be used any more. If another device has taken over, they are led home from a match.</summary>
public sealed class PlayerAccountErrorPopupManager : Component
{
    const string PLAYER_ACCOUNT_ERROR_POPUP = "ACCOUNT_ERROR";
    const float kCheckInterval = 1;

    /// <summary>
    /// The error that the player has not answered yet. The server reports it only once, so it is shown again if another alert has taken its place.
    /// </summary>
    static readonly PlayerOwned<VLErrorPopupDetails?> sUnanswered = new();

    public static bool isErrorPopUpShowing =>
        UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { UniqueIdOfScreen: PLAYER_ACCOUNT_ERROR_POPUP };

    protected override void OnCreated()
    {
        VLSessionErrorListener.Init(OnSessionError);
        GameActionManager.SDKActions.OnSessionResponse += OnSessionResponse;
        Schedule(ShowAgain, kCheckInterval, kCheckInterval);
    }

    protected override void OnDestroyed() => GameActionManager.SDKActions.OnSessionResponse -= OnSessionResponse;

    /// <summary>Closes the alert once the player can sign in again. The alert about a ban has no other way out.</summary>
    static void OnSessionResponse(VLAPIResponse<VLPlayerProfile> response, string token, bool forceSession)
    {
        if (response.IsSuccess && VLSDKManager.IsPlayerLoggedIn) Close();
    }

    /// <summary>Called when the session has become invalid. While the game is starting, the loading screen shows errors itself.</summary>
    static void OnSessionError(VLErrorPopupDetails popupDetails)
    {
        if (!VLSDKManager.IsPlayerLoggedIn) return;
        if (!isErrorPopUpShowing) sUnanswered.Value = popupDetails;
        ShowErrorPopup(popupDetails, true);
    }

    static void ShowAgain()
    {
        if (sUnanswered.Value is { } details && UIManager.Instance is { IsBusy: false, IsLoading: false } screens
            && !screens.IsOpen(ScreenId.DefaultAlertDialogId))
            ShowErrorPopup(details, true);
    }

    /// <summary>Marks an error as answered, unless a tap doesn't close it. Such an error stays until its cause is gone.</summary>
    static void MarkAnswered(VLErrorPopupDetails popupDetails)
    {
        if (popupDetails.CloseOnTap) sUnanswered.Value = null;
    }

    /// <summary>Shows an error, unless another one is still open.</summary>
    public static void ShowErrorPopup(VLErrorPopupDetails popupDetails, bool canCloseViaBackButton)
    {
        if (isErrorPopUpShowing) return;
        Action yes = () =>
        {
            MarkAnswered(popupDetails);
            Confirm(popupDetails);
        };
        Action? no = string.IsNullOrEmpty(popupDetails.NegBtnText) ? null : () =>
        {
            MarkAnswered(popupDetails);
            popupDetails.PopupBtnClickCallback?.Invoke(false);
        };
        var info = new DefaultAlertInfo
        {
            message = popupDetails.Message,
            allowCloseOnBtnTap = popupDetails.CloseOnTap,
            canCloseViaBackButton = canCloseViaBackButton,
            uniqueIdForScreen = PLAYER_ACCOUNT_ERROR_POPUP,
            onCloseBtnClicked = () => MarkAnswered(popupDetails),
        };
        if (popupDetails.SwapBtnPos)
        {
            info.onClickOfPosBtn = no;
            info.posBtnText = popupDetails.NegBtnText;
            info.onClickOfNegBtn = yes;
            info.negBtnText = popupDetails.PosBtnText;
        }
        else
        {
            info.onClickOfPosBtn = yes;
            info.posBtnText = popupDetails.PosBtnText;
            info.onClickOfNegBtn = no;
            info.negBtnText = popupDetails.NegBtnText;
        }
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(info);
    }

    public static void Close()
    {
        sUnanswered.Value = null;
        QZ_DefaultAlertDialog.Close(PLAYER_ACCOUNT_ERROR_POPUP);
    }

    static void Confirm(VLErrorPopupDetails popupDetails)
    {
        popupDetails.PopupBtnClickCallback?.Invoke(true);
        if (popupDetails.ErrorCode is not (ErrorCode.PlayerCreatesessionSessionMismatch or ErrorCode.PlayerRegisterprofileSessionMismatch
            or ErrorCode.PlayerValidatesessionSessionMismatch or ErrorCode.PlayerRestoreprofileSessionMismatch)) return;
        if (Scenes.Active != QZ_UI_Screen_Strings.kMainMenuSceneName)
        {
            MenuNavigation.CloseScreens();
            GameManager.GetInstance().PlayerCanvasMode = PlayerCanvasMode.eGameOptionsMenu;
            QZUIManager.Instance.GoHome(new ScreenNavigationArgs(true, ScreenId.HomeScreenId)
            {
                shouldLeaveGameLobby = true,
                leaveGameReason = Protocol.Rooms.LeaveGameReason.CLIENT_REQUESTED_LEAVE,
            });
        }
        QZPopUpManager.Instance?.HideCurrentActivePopUp();
    }
}
