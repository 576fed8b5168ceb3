namespace Client;

/// <summary>Where the settings of the analytics lie.</summary>
public static class AnalyticsSettingsJSONFields
{
    public const string FileName = "jsons/analytics";
    public const string RootKey = "analytics";
}
