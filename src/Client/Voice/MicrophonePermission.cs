namespace QZ.VoiceChat;

/// <summary>Keeps the microphone shut until the player has allowed it. All else a desktop program may use anyway.</summary>
public sealed class MicrophonePermission : IPermissionKeeper
{
    const string kAllowed = "mic_allowed";

    public int Check(string permission) =>
        permission != VLPermissionUtility.Permissions.RECORD_AUDIO || Prefs.Get(kAllowed, false)
            ? VLPermissionUtility.PERMISSION_GRANTED
            : VLPermissionUtility.PERMISSION_DENIED;

    public void Request(string permission)
    {
        if (permission == VLPermissionUtility.Permissions.RECORD_AUDIO) Prefs.Set(kAllowed, true);
    }

    /// <summary>It was the game that asked: there is nothing else to open.</summary>
    public void OpenSettings() => Request(VLPermissionUtility.Permissions.RECORD_AUDIO);
}
