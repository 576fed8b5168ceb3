namespace QZ.VoiceChat;

/// <summary>Keeps the microphone closed until the player has allowed it. On a desktop everything else is always permitted.</summary>
public sealed class MicrophonePermission : IPermissionKeeper
{
    const string kAllowedKey = "mic_allowed";

    public int Check(string permission)
    {
        bool isGranted = permission != VLPermissionUtility.Permissions.RECORD_AUDIO || Prefs.Get(kAllowedKey, absent: false);
        return isGranted ? VLPermissionUtility.PERMISSION_GRANTED : VLPermissionUtility.PERMISSION_DENIED;
    }

    public void Request(string permission)
    {
        if (permission == VLPermissionUtility.Permissions.RECORD_AUDIO) Prefs.Set(kAllowedKey, true);
    }

    /// <summary>Grants the permission. It is the game's own, so there are no system settings to open.</summary>
    public void OpenSettings() => Request(VLPermissionUtility.Permissions.RECORD_AUDIO);
}
