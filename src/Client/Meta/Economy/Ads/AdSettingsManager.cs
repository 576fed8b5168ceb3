/*
 * Reads the provider settings on first use and keeps them in one shared instance. Changes stay in
 * memory and are announced through AdSettingsEvent only once they are in place, so listeners can
 * read the new state.
 */
using System.Text.Json.Serialization;

namespace Client;

/// <summary>Settings of all ad providers, read from the configuration.</summary>
public sealed class AdSettingsManager
{
    const string kFile = "jsons/zor_ads";

    static AdSettingsManager? sInstance;

    [JsonPropertyName("prov")] public List<AdProviderSettings> AdProviderSettings { get; set; } = [];

    public static AdSettingsManager GetInstance() => sInstance ??= ConfigFile.Read<AdSettingsManager>(kFile);

    /// <summary>
    /// Copies the list but not its entries, so changing an entry changes the shared settings.
    /// </summary>
    public List<AdProviderSettings> GetAdProviderSettings() => [.. AdProviderSettings];
    public AdProviderSettings? GetAdProviderSetting(string providerId) => AdProviderSettings.Find(provider => provider.Id == providerId);

    /// <summary>Activates or deactivates a provider until the settings are read again.</summary>
    public void SetAdProviderSettingActiveState(string providerId, bool value)
    {
        GetAdProviderSetting(providerId)?.IsActive = value;
        AdSettingsEvent.OnAdSettingsChanged?.Invoke();
    }

    public void Refresh()
    {
        // Swaps in new entries but keeps this instance. An entry fetched earlier is then detached
        // and no longer follows SetAdProviderSettingActiveState.
        AdProviderSettings = ConfigFile.Read<AdSettingsManager>(kFile).AdProviderSettings;
        AdSettingsEvent.OnAdSettingsChanged?.Invoke();
    }
}
