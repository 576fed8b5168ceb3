namespace VelMora.Utilities;

/// <summary>Decides which permissions the game has, such as that for the microphone.</summary>
public interface IPermissionKeeper
{
    /// <summary>Returns <see cref="VLPermissionUtility.PERMISSION_GRANTED"/> or <see cref="VLPermissionUtility.PERMISSION_DENIED"/>.</summary>
    int Check(string permission);

    /// <summary>Requests a permission. <see cref="Check"/> tells whether it was granted.</summary>
    void Request(string permission);

    /// <summary>Opens the system settings for permissions. Where there are none, grants the permission for the microphone.</summary>
    void OpenSettings();
}
