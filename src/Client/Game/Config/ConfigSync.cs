/*
 * Has the backend check a fixed table of configuration files and reloads whatever uses a file once
 * its result arrives. SyncGameConfigs hands the folder and the table to the SDK, which reports
 * each file by key to OnGameConfigCallback. The switch there leads from the key to the object to
 * reload. To add a file whose data is kept in memory, give it an entry in the table and a case in
 * the switch.
 */
using Tarsel.PushNotifications;

namespace Client;

/// <summary>Updates the game's own configuration files from the backend, and reloads the objects that use them.</summary>
public static class ConfigSync
{
    const string kFolder = "jsons";

    /// <summary>The game's own configuration files, with the version of each that this build understands.</summary>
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

    /// <summary>
    /// The methods are called as if they belonged to GameManager, whose instance supplies most of
    /// the objects to reload.
    /// </summary>
    extension(GameManager game)
    {
        // Files are handled one by one as their results come in; nothing is done at the end of the
        // whole run.
        public void SyncGameConfigs() =>
            VLSDKManager.Instance.SyncGameConfigs(kFolder, syncDictionary, (_, validatedKey, config) => game.OnGameConfigCallback(validatedKey, config),
                onSyncDone: null);

        /// <summary>Called for each file that was checked. Objects that don't exist yet need no reload: they read the file when they are created.</summary>
        void OnGameConfigCallback(string validatedKey, VLAPIResponse<string> config)
        {
            // After a failure nothing is reloaded, so the objects keep the data they have.
            if (!config.IsSuccess) return;
            // Null until the heroes are set up, which is why the cases below use it conditionally.
            var heroes = game.HeroManager;
            // Keys must match exactly, including upper and lower case. A key without a case is
            // ignored.
            switch (validatedKey)
            {
                case "zor_voicechatsettings": VoiceChatSettingsConfigManager.Reload(); break;
                // Where a case uses a constant of the class that owns the file, its text must
                // equal the key reported for that file, or the reload is never reached.
                case QZGameSettingDetails.ServerKey: QZGameSettingDetails.Reload(); break;
                case CurrencyStoreConfig.RootKey: CurrencyStoreConfig.GetInstance().Refresh(); break;
                case "zor_social": VelMora.Core.SocialPageManager.Reload(); break;
                case "zor_notifs": LocalNotificationConfig.Refresh(); break;
                // This case passes on the received text itself; the others only tell their object
                // to load again.
                case "zor_customization": game.GameObjectData.LoadCustomizationData(config.Response); break;
                case RentalConfigData.ROOT_KEY: RentalManager.Instance.RefreshData(); break;
                case "zor_emotes": game.configData?.emoteConfigData.Load(); break;
                case "crates": game.CrateManager?.RefreshConfigs(); break;
                case "bots": heroes?.BotConfiguration.LoadBotData(); break;
                case "zor_ads": AdSettingsManager.GetInstance().Refresh(); break;
                case "gamedata": game.configData?.gameDataConfig.Load(); break;
                case "zor_weapons": heroes?.WeaponConfiguration.LoadWeapons(); break;
                // Heroes and their levels share one configuration object but are separate files,
                // so each result reloads only its own part. Weapons and bullets work the same way.
                case "heros": heroes?.HeroConfiguration.LoadHeros(); break;
                case "herolevels": heroes?.HeroConfiguration.LoadLevels(); break;
                case "zor_bullets": heroes?.WeaponConfiguration.LoadBullets(); break;
                case "skins": game.SkinManager?.Configuration.LoadSkins(); break;
            }
        }
    }
}
