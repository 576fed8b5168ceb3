/*
 * Reads the voice settings from their JSON file on first use and shares that one object until
 * Reload drops it; the next GetInstance then reads the file again.
 */
using Client;

namespace VelMora.Core;

/// <summary>Gives access to the voice settings and to their translated texts.</summary>
public static class VoiceSettings
{
    static VoiceChatSettingsConfigManager? sLoaded;

    extension(VoiceChatSettingsConfigManager)
    {
        public static VoiceChatSettingsConfigManager GetInstance() =>
            sLoaded ??= ConfigFile.Read<VoiceChatSettingsConfigManager>(VoiceChatSettingsJSONFields.JSONFileName);
        public static void Reload() => sLoaded = null;
    }

    extension(VoiceChatSettingsConfig config)
    {
        public string NameLocalized => Localize(config.NameLocalizedKey, config.NameNonLocalized);
        public string DescLocalized => Localize(config.DescLocalizedKey, config.DescNonLocalized);
    }

    static string Localize(string key, string fallback)
    {
        // The fallback is looked up as a term too, rather than returned as it stands.
        string term = key.Length > 0 ? key : fallback;
        return ScriptLocalization.Get(term);
    }
}
