namespace VelMora.Utilities;

/// <summary>Decides what the game may use, and asks the player for permissions.</summary>
public interface IPermissionKeeper
{
    /// <summary>Returns <see cref="VLPermissionUtility.PERMISSION_GRANTED"/> or <see cref="VLPermissionUtility.PERMISSION_DENIED"/>.</summary>
    int Check(string permission);

    /// <summary>Asks for a permission, without waiting for the player's answer.</summary>
    void Request(string permission);

    /// <summary>Opens the place where the player can change the permissions.</summary>
    void OpenSettings();
}
