/*
 * Adds the sync to GameManager as extension members. SyncGameConfigs hands the names and versions
 * to VLSDKManager, whose callback passes each successful key to Reload. Reload offers the key to
 * the heroes first, then refreshes the matching emote or game data.
 */
namespace Client;

/// <summary>The game's own configuration files: asks the backend for newer copies and has their owners read them again.</summary>
public static class ConfigSync
{
    const string kFolder = "jsons";

    /// <summary>The version of each file that this build understands.</summary>
    static readonly Dictionary<string, string> syncDictionary = new()
    {
        ["zor_voicechatsettings"] = "1.01",
        ["zor_gameSettingsUI"] = "1.0",
        ["zor_social"] = "1.0",
        ["zor_gcstore"] = "1.0",
        ["zor_notifs"] = "1.0",
        ["zor_customization"] = "1.0",
        ["zor_rent"] = "1.0",
        ["zor_emotes"] = "1.0",
        ["crates"] = "1.0",
        ["bots"] = "1.0",
        ["zor_ads"] = "1.0",
        ["gamedata"] = "1.01",
        ["upgrades"] = "2.0",
        ["zor_weapons"] = "2.0",
        ["heros"] = "2.0",
        ["herolevels"] = "2.0",
        ["zor_bullets"] = "2.0",
        ["skins"] = "1.0",
    };

    extension(GameManager game)
    {
        public void SyncGameConfigs() => VLSDKManager.Instance.SyncGameConfigs(kFolder, syncDictionary, (_, key, config) =>
        {
            // Success alone decides; the first callback argument is ignored.
            if (config.IsSuccess) game.Reload(key);
        }, null);

        void Reload(string validatedKey)
        {
            game.ReloadHeroes(validatedKey);
            // Heroes are handled above, so they reload even while configData is null.
            if (game.configData is not { } data) return;
            IConfigData? file = validatedKey switch
            {
                "zor_emotes" => data.emoteConfigData,
                "gamedata" => data.gameDataConfig,
                _ => null,
            };
            // Other keys, such as "zor_social", give null and end here. The IConfigData type makes
            // the interface's default Refresh callable.
            file?.Refresh();
        }
    }
}
