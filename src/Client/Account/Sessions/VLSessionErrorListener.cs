using System.Globalization;
using Api;

namespace Client;

/// <summary>Makes a popup of every session or account that the server refuses.</summary>
public sealed class VLSessionErrorListener
{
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

    /// <summary>Also hands the popup to its owner; null for a code that needs none.</summary>
    public VLErrorPopupDetails? GetSessionErrorPopupDetails(
        ErrorCode errorCode, Action<bool>? onBtnTapCallback = null, Action? onDismiss = null, bool autoCloseOnTap = false, string customMessage = "")
    {
        var details = GetErrorPopupDetails(errorCode, onBtnTapCallback, onDismiss, autoCloseOnTap, customMessage);
        if (details is not null && details.ErrorLevel >= errorLevelAllowed)
            onSessionError(details);
        return details;
    }

    void OnSessionResponse(VLAPIResponse<VLPlayerProfile> response, string token, bool forceSession) => GetSessionErrorPopupDetails(response.Status);
    void OnSessionValidated(ErrorCode code) => GetSessionErrorPopupDetails(code);

    static VLErrorPopupDetails? GetErrorPopupDetails(ErrorCode code, Action<bool>? answered, Action? onDismiss, bool autoCloseOnTap, string customMessage)
    {
        VLErrorPopupDetails Support(string message, string title, int level, bool closeOnTap) => new(code, message)
        {
            CloseOnTap = closeOnTap,
            OnDismiss = onDismiss,
            ErrorLevel = level,
            PosBtnText = QZ_UI_Screen_Strings.SUPPORT,
            PopupBtnClickCallback = answer =>
            {
                TarselSupportUtils.SendSupportRequest(VLSDKManager.PlayerId, title);
                answered?.Invoke(answer);
            },
        };

        switch (code)
        {
            case ErrorCode.InvalidPlayer:
                return new VLErrorPopupDetails(code, ErrorMessages.INVALID_PLAYER)
                {
                    ErrorLevel = 10,
                    ShowClose = true,
                    PosBtnText = ScriptLocalization.Get("Yes"),
                    NegBtnText = QZ_UI_Screen_Strings.SUPPORT,
                    PopupBtnClickCallback = answer => AnswerInvalidPlayer(answer, answered),
                };
            case ErrorCode.PlayerRegisterprofileBannedDevice or ErrorCode.PlayerCreatesessionDeviceBanned:
                return Support(ErrorMessages.BANNED_DEVICE, "Banned device", 10, autoCloseOnTap);
            case ErrorCode.PlayerCreatesessionPlayerBanned:
                return Support(ErrorMessages.BANNED_PLAYER, "Banned player", 10, autoCloseOnTap);
            case ErrorCode.PlayerCreatesessionPlayerCooldown:
                return Support(ErrorMessages.COOLDOWN_PLAYER, "Player Cooldown", 5, autoCloseOnTap);
            case ErrorCode.PlayerDeleterequestRegistered:
                return Support(DeletionText(), "Delete Player", 5, closeOnTap: false);
            case ErrorCode.PlayerRegisterprofileSessionFailed:
                return new VLErrorPopupDetails(code, customMessage)
                {
                    CloseOnTap = true,
                    ErrorLevel = 10,
                    ShowClose = true,
                    PopupBtnClickCallback = answered,
                    OnDismiss = onDismiss,
                };
            case ErrorCode.PlayerRegisterprofileNotRestorable:
                return new VLErrorPopupDetails(code, ErrorMessages.FAILED_TO_REGISTER)
                {
                    ErrorLevel = 50,
                    PopupBtnClickCallback = answered,
                    OnDismiss = onDismiss,
                };
            case ErrorCode.PlayerRegisterprofileSessionMismatch
                or ErrorCode.PlayerCreatesessionSessionMismatch or ErrorCode.PlayerValidatesessionSessionMismatch:
                return new VLErrorPopupDetails(code, ErrorMessages.SESSION_CONFLICT)
                {
                    CloseOnTap = true,
                    OnDismiss = onDismiss,
                    ErrorLevel = 5,
                    SwapBtnPos = true,
                    PosBtnText = ScriptLocalization.Get("Yes"),
                    NegBtnText = ScriptLocalization.Get("Quit"),
                    PopupBtnClickCallback = answer => AnswerConflict(answer, answered),
                };
            default:
                return null;
        }
    }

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
            VLSessionManager.GetInstance().ReconnectWithNewDevice(true, _ => answered?.Invoke(true));
            return;
        }
        App.Quit();
        answered?.Invoke(false);
    }

    static string DeletionText()
    {
        var left = VLSDKManager.Instance.PlayerDeletionDuration;
        return left < 1
            ? string.Format(CultureInfo.InvariantCulture, ErrorMessages.DELETE_DONE, TarselSupportUtils.supportEmail)
            : string.Format(CultureInfo.InvariantCulture, ErrorMessages.DELETE_REGISTERED,
                Util.GetTimeDurationString(TimeSpan.FromSeconds(left), 2), TarselSupportUtils.supportEmail);
    }
}
