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
        public string NameLocalized => ScriptLocalization.Get(config.NameLocalizedKey.Length > 0 ? config.NameLocalizedKey : config.NameNonLocalized);
        public string DescLocalized => ScriptLocalization.Get(config.DescLocalizedKey.Length > 0 ? config.DescLocalizedKey : config.DescNonLocalized);
    }
}
