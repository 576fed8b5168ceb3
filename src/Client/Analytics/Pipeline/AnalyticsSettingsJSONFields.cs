namespace Client;

/// <summary>File and root key of the analytics settings.</summary>
public static class AnalyticsSettingsJSONFields
{
    public const string FileName = "jsons/analytics";
    public const string RootKey = "analytics";
}
