namespace VelMora.Utilities;

/// <summary>Whoever on this system decides what the game may use.</summary>
public interface IPermissionKeeper
{
    /// <summary><see cref="VLPermissionUtility.PERMISSION_GRANTED"/> or <see cref="VLPermissionUtility.PERMISSION_DENIED"/>.</summary>
    int Check(string permission);

    /// <summary>Does not wait for the player's answer.</summary>
    void Request(string permission);

    /// <summary>Opens the place where the player changes his mind.</summary>
    void OpenSettings();
}
