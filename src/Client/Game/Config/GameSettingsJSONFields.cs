namespace Client;

/// <summary>File and main member of the remote settings.</summary>
public static class GameSettingsJSONFields
{
    public const string JSONFileName = "jsons/gamesettings";
    public const string RootKey = "gamesettings";
}
