namespace VelMora.Utilities;

/// <summary>What the player allows the game to use. On a desktop nobody has to be asked.</summary>
public static class VLPermissionUtility
{
    const string kSms = "sms";

    public static bool IsAudioRecordPermissionDenied => false;
    public static bool IsAudioRecordPermissionUndetermined => false;
    public static bool IsReadSmsPermissionGranted => true;

    public static bool IsPermissionGranted(string key) => key == kSms && IsReadSmsPermissionGranted;

    public static void CheckAndRequestRecordAudioPermission() { }
    public static void GoToNativeAppSettings() { }
}
