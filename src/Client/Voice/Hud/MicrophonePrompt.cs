using QZ.VoiceChat;
using static Client.QZ_UI_Screen_Strings;

namespace Client;

/// <summary>Asks the player for permission to use the microphone.</summary>
public static class MicrophonePrompt
{
    const string allowMicPermissionKey = "mic_perm";

    /// <summary>True if the player has agreed in this prompt before.</summary>
    public static bool DidAllowOnPermissionPopup
    {
        get => LocalStorage.Instance.GetBool(allowMicPermissionKey);
        private set => LocalStorage.Instance.SetBool(allowMicPermissionKey, value);
    }

    /// <summary>State of the permission, for the analytics.</summary>
    public static string GetMicPermissionKey()
    {
        if (!DidAllowOnPermissionPopup) return "None";
        return VLPermissionUtility.IsAudioRecordPermissionDenied ? "Denied" : "Allowed";
    }

    /// <summary>Asks for permission to use the microphone if it is missing. The callback gets true if the player has given it now.</summary>
    public static void CheckAndShowMicRequestPopup(Action<bool>? onRequestCallback = null)
    {
        if (!VLPermissionUtility.IsAudioRecordPermissionDenied)
        {
            onRequestCallback?.Invoke(false);
            return;
        }
        if (DidAllowOnPermissionPopup) AskToOpenSettings();
        else AskForPermission();

        void AskForPermission() => QZ_DefaultAlertDialog.Open(new()
        {
            message = RECORD_PERMISSION_MSG,
            posBtnText = ALLOW.ToUpperInvariant(),
            onClickOfPosBtn = Allow,
            negBtnText = NOT_NOW,
            onClickOfNegBtn = Skip,
            onCloseBtnClicked = Skip,
            screenId = ScreenId.VoiceChatPermissionDialogId,
        });

        void AskToOpenSettings() => QZ_DefaultAlertDialog.Open(new()
        {
            message = $"{RECORD_PERMISSION_MSG}\n{GO_TO_APP_SETTINGS}",
            posBtnText = GO.ToUpperInvariant(),
            onClickOfPosBtn = AllowInSettings,
            showCloseBtn = true,
            onCloseBtnClicked = Skip,
            screenId = ScreenId.VoiceChatPermissionDialogId,
        });

        void Allow()
        {
            DidAllowOnPermissionPopup = true;
            VLPermissionUtility.CheckAndRequestRecordAudioPermission();
            onRequestCallback?.Invoke(true);
        }

        void AllowInSettings()
        {
            // On a desktop, this opens no settings but grants the permission at once.
            VLPermissionUtility.GoToNativeAppSettings();
            onRequestCallback?.Invoke(!VLPermissionUtility.IsAudioRecordPermissionDenied);
        }

        void Skip() => onRequestCallback?.Invoke(false);
    }
}
