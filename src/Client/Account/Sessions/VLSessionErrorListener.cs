using System.Globalization;
using Api;

namespace Client;

/// <summary>Creates the popups that explain why a session or an account was refused.</summary>
public sealed class VLSessionErrorListener
{
    static readonly Dictionary<ErrorCode, Func<Refusal, VLErrorPopupDetails>> sPopups = new()
    {
        [ErrorCode.InvalidPlayer] = OfferNewAccount,
        [ErrorCode.PlayerRegisterprofileBannedDevice] = refusal => OfferSupport(refusal, ErrorMessages.BANNED_DEVICE, "Banned device", level: 10),
        [ErrorCode.PlayerCreatesessionDeviceBanned] = refusal => OfferSupport(refusal, ErrorMessages.BANNED_DEVICE, "Banned device", level: 10),
        [ErrorCode.PlayerCreatesessionPlayerBanned] = refusal => OfferSupport(refusal, ErrorMessages.BANNED_PLAYER, "Banned player", level: 10),
        [ErrorCode.PlayerCreatesessionPlayerCooldown] = refusal => OfferSupport(refusal, ErrorMessages.COOLDOWN_PLAYER, "Player Cooldown", level: 5),
        [ErrorCode.PlayerDeleterequestRegistered] = OfferToKeepAccount,
        [ErrorCode.PlayerRegisterprofileSessionFailed] = ReportFailure,
        [ErrorCode.PlayerRegisterprofileNotRestorable] = ReportLostAccount,
        [ErrorCode.PlayerRegisterprofileSessionMismatch] = AskWhichDevicePlays,
        [ErrorCode.PlayerCreatesessionSessionMismatch] = AskWhichDevicePlays,
        [ErrorCode.PlayerValidatesessionSessionMismatch] = AskWhichDevicePlays,
    };

    const string kKeepFailedAlertId = "ACCOUNT_NOT_KEPT";

    static VLSessionErrorListener? _instance;

    readonly int errorLevelAllowed;
    readonly Action<VLErrorPopupDetails> onSessionError;

    VLSessionErrorListener(Action<VLErrorPopupDetails> onSessionError, int errorLevelAllowed)
    {
        this.onSessionError = onSessionError;
        this.errorLevelAllowed = errorLevelAllowed;
        GameActionManager.SDKActions.OnSessionResponse += OnSessionResponse;
        GameActionManager.SDKActions.OnSessionValidated += OnSessionValidated;
    }

    public static void Init(Action<VLErrorPopupDetails> onSessionErrorCallback, int errorLevelAllowed = 1) =>
        _instance ??= new VLSessionErrorListener(onSessionErrorCallback, errorLevelAllowed);

    public static VLSessionErrorListener? GetInstance() => _instance;

    /// <summary>Does the same as <see cref="ReportError"/>, and calls back when the popup is answered. Nothing calls <paramref name="onDismiss"/>.</summary>
    public VLErrorPopupDetails? GetSessionErrorPopupDetails(
        ErrorCode errorCode, Action<bool>? onBtnTapCallback = null, Action? onDismiss = null, bool autoCloseOnTap = false, string customMessage = "") =>
        ReportError(new Refusal(errorCode, onBtnTapCallback, onDismiss, autoCloseOnTap, customMessage));

    void OnSessionResponse(VLAPIResponse<VLPlayerProfile> response, string token, bool forceSession) => ReportError(new Refusal(response.Status));
    void OnSessionValidated(ErrorCode code) => ReportError(new Refusal(code));

    /// <summary>
    /// Creates the popup for an error, and passes it to the callback given to <see cref="Init"/> if the error is severe enough. Returns
    /// null for errors that need no popup.
    /// </summary>
    VLErrorPopupDetails? ReportError(Refusal refusal)
    {
        var details = sPopups.GetValueOrDefault(refusal.Code)?.Invoke(refusal);
        if (details is not null && details.ErrorLevel >= errorLevelAllowed)
            onSessionError(details);
        return details;
    }

    static VLErrorPopupDetails OfferSupport(Refusal refusal, string message, string title, int level) => new(refusal.Code, message)
    {
        CloseOnTap = refusal.AutoCloseOnTap,
        OnDismiss = refusal.OnDismiss,
        ErrorLevel = level,
        PosBtnText = QZ_UI_Screen_Strings.SUPPORT,
        PopupBtnClickCallback = answer =>
        {
            TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId, title);
            refusal.Answered?.Invoke(answer);
        },
    };

    /// <summary>Offers to keep an account that is going to be deleted, since the request may have come from somebody else.</summary>
    static VLErrorPopupDetails OfferToKeepAccount(Refusal refusal) => new(refusal.Code, DeletionText())
    {
        // A message to the support doesn't answer the offer, so the popup stays open and the caller isn't notified.
        CloseOnTap = false,
        OnDismiss = refusal.OnDismiss,
        ErrorLevel = 5,
        PosBtnText = QZ_UI_Screen_Strings.SUPPORT,
        NegBtnText = ScriptLocalization.Get("KEEP IT"),
        PopupBtnClickCallback = wantsSupport =>
        {
            if (wantsSupport) TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId, "Delete Player");
            else KeepAccount(refusal.Answered);
        },
    };

    static void KeepAccount(Action<bool>? answered)
    {
        UIManager.Instance.PushLoadingScreen(isScene: false);
        VLSDKManager.Instance.KeepPlayer(kept =>
        {
            UIManager.Instance.PopLoadingScreen();
            if (!kept.IsSuccess) ShowKeepFailed(kept.Status);
            answered?.Invoke(kept.IsSuccess);
        });
    }

    /// <summary>Shows why the account could not be kept. After that, the offer to keep it appears again.</summary>
    static void ShowKeepFailed(ErrorCode errorCode)
    {
        var shownCode = ServerContact.IsThere ? errorCode : ErrorCode.ServiceUnavailable;
        QZPopUpManager.Instance?.ShowDefaultAlertDialog(VLSDKManager.Instance.SDK.GetErrorMessage(shownCode),
            onClickOfPosBtn: DefaultAlertInfo.JustClose, posBtnText: QZ_UI_Screen_Strings.OK, uniqueId: kKeepFailedAlertId);
    }

    static VLErrorPopupDetails OfferNewAccount(Refusal refusal) => new(refusal.Code, ErrorMessages.INVALID_PLAYER)
    {
        ErrorLevel = 10,
        ShowClose = true,
        PosBtnText = ScriptLocalization.Get("Yes"),
        NegBtnText = QZ_UI_Screen_Strings.SUPPORT,
        PopupBtnClickCallback = answer => AnswerInvalidPlayer(answer, refusal.Answered),
    };

    static VLErrorPopupDetails AskWhichDevicePlays(Refusal refusal) => new(refusal.Code, ErrorMessages.SESSION_CONFLICT)
    {
        CloseOnTap = true,
        OnDismiss = refusal.OnDismiss,
        ErrorLevel = 5,
        SwapBtnPos = true,
        PosBtnText = ScriptLocalization.Get("Yes"),
        NegBtnText = ScriptLocalization.Get("Quit"),
        PopupBtnClickCallback = answer => AnswerConflict(answer, refusal.Answered),
    };

    static VLErrorPopupDetails ReportFailure(Refusal refusal) => new(refusal.Code, refusal.CustomMessage)
    {
        CloseOnTap = true,
        ErrorLevel = 10,
        ShowClose = true,
        PopupBtnClickCallback = refusal.Answered,
        OnDismiss = refusal.OnDismiss,
    };

    static VLErrorPopupDetails ReportLostAccount(Refusal refusal) => new(refusal.Code, ErrorMessages.FAILED_TO_REGISTER)
    {
        ErrorLevel = 50,
        PosBtnText = QZ_UI_Screen_Strings.QUIT,
        PopupBtnClickCallback = answer =>
        {
            App.Quit();
            refusal.Answered?.Invoke(answer);
        },
        OnDismiss = refusal.OnDismiss,
    };

    static void AnswerInvalidPlayer(bool wantsNewAccount, Action<bool>? answered)
    {
        if (wantsNewAccount)
        {
            QZSocialAccountManager.Instance.SetupFreshAccount(_ => answered?.Invoke(true));
            return;
        }
        TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId, "Invalid player");
        answered?.Invoke(false);
    }

    static void AnswerConflict(bool takesOver, Action<bool>? answered)
    {
        if (takesOver)
        {
            VLSessionManager.GetInstance().ReconnectWithNewDevice(isForce: true, _ => answered?.Invoke(true));
            return;
        }
        App.Quit();
        answered?.Invoke(false);
    }

    static string DeletionText()
    {
        var secondsLeft = VLSDKManager.Instance.PlayerDeletionDuration;
        if (secondsLeft < 1)
            return string.Format(CultureInfo.InvariantCulture, ErrorMessages.DELETE_DONE, TarselSupportUtils.supportEmail);
        var timeLeft = Util.GetTimeDurationString(TimeSpan.FromSeconds(secondsLeft), requiredSectionCount: 2);
        return string.Format(CultureInfo.InvariantCulture, ErrorMessages.DELETE_REGISTERED, timeLeft, TarselSupportUtils.supportEmail);
    }

    /// <param name="Answered">
    /// Called when the action of the tapped button has ended. Receives true for the positive button and false for the negative one. The offer to keep an
    /// account is an exception: it calls this only after an attempt to keep the account, with true if that succeeded.
    /// </param>
    /// <param name="AutoCloseOnTap">For a popup about a ban or suspension: true if a tap on its button closes it. Other popups ignore this.</param>
    sealed record Refusal(
        ErrorCode Code, Action<bool>? Answered = null, Action? OnDismiss = null, bool AutoCloseOnTap = false, string CustomMessage = "");
}
