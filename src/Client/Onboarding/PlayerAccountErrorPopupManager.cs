using Api;

namespace Client;

/// <summary>Tells the player when his account or session can't be used any more, and takes him home from a match then.</summary>
public sealed class PlayerAccountErrorPopupManager : Component
{
    const string PLAYER_ACCOUNT_ERROR_POPUP = "ACCOUNT_ERROR";
    const float kLooksEvery = 1;

    /// <summary>The server tells it only once, and the alert of a lost match may take its place: it comes back after that.</summary>
    static readonly PlayerOwned<VLErrorPopupDetails?> sUnanswered = new();

    public static bool isErrorPopUpShowing =>
        UIManager.Instance.GetScreen<QZ_DefaultAlertDialog>(ScreenId.DefaultAlertDialogId) is { UniqueIdOfScreen: PLAYER_ACCOUNT_ERROR_POPUP };

    protected override void OnCreated()
    {
        VLSessionErrorListener.Init(OnSessionError);
        GameActionManager.SDKActions.OnSessionResponse += OnSessionResponse;
        Schedule(AskAgain, kLooksEvery, kLooksEvery);
    }

    protected override void OnDestroyed() => GameActionManager.SDKActions.OnSessionResponse -= OnSessionResponse;

    /// <summary>The notice of a ban has no way out; it goes when the ban does.</summary>
    static void OnSessionResponse(VLAPIResponse<VLPlayerProfile> response, string token, bool forceSession)
    {
        if (response.IsSuccess && VLSDKManager.IsPlayerLoggedIn) Close();
    }

    /// <summary>The boot picture tells of its own errors.</summary>
    static void OnSessionError(VLErrorPopupDetails popupDetails)
    {
        if (!VLSDKManager.IsPlayerLoggedIn) return;
        if (!isErrorPopUpShowing) sUnanswered.Value = popupDetails;
        ShowErrorPopup(popupDetails, true);
    }

    static void AskAgain()
    {
        if (sUnanswered.Value is { } details && UIManager.Instance is { IsBusy: false, IsLoading: false } screens
            && !screens.IsOpen(ScreenId.DefaultAlertDialogId))
            ShowErrorPopup(details, true);
    }

    /// <summary>What no tap closes goes with its reason.</summary>
    static void Settle(VLErrorPopupDetails popupDetails)
    {
        if (popupDetails.CloseOnTap) sUnanswered.Value = null;
    }

    /// <summary>One at a time: the first stays until it is answered.</summary>
    public static void ShowErrorPopup(VLErrorPopupDetails popupDetails, bool canCloseViaBackButton)
    {
        if (isErrorPopUpShowing) return;
        Action yes = () =>
        {
            Settle(popupDetails);
            Confirm(popupDetails);
        };
        Action? no = string.IsNullOrEmpty(popupDetails.NegBtnText) ? null : () =>
        {
            Settle(popupDetails);
            popupDetails.PopupBtnClickCallback?.Invoke(false);
        };
        var info = new DefaultAlertInfo
        {
            message = popupDetails.Message,
            allowCloseOnBtnTap = popupDetails.CloseOnTap,
            canCloseViaBackButton = canCloseViaBackButton,
            uniqueIdForScreen = PLAYER_ACCOUNT_ERROR_POPUP,
            onCloseBtnClicked = () => Settle(popupDetails),
        };
        (info.onClickOfPosBtn, info.posBtnText) = popupDetails.SwapBtnPos ? (no, popupDetails.NegBtnText) : (yes, popupDetails.PosBtnText);
        (info.onClickOfNegBtn, info.negBtnText) = popupDetails.SwapBtnPos ? (yes, popupDetails.PosBtnText) : (no, popupDetails.NegBtnText);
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
            MenuRoad.CloseScreens();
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
