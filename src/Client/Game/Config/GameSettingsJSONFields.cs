namespace Client;

/// <summary>Where the settings are kept.</summary>
public static class GameSettingsJSONFields
{
    public const string JSONFileName = "jsons/gamesettings";
    public const string RootKey = "gamesettings";
}
