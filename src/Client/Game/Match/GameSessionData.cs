/*
 * Looks up the configuration for the room's current mode and map anew on each access, and stores
 * no result.
 */
using Protocol.Rooms;

namespace Client;

/// <summary>The data of the current room together with the game's configuration.</summary>
public readonly record struct GameSessionData(GameConfigData? configData, GameData gameData)
{
    public Actor? CurrentPlayer => gameData.State.MyPlayer();
    public GameModeSettingConfig? GameModeSettingConfig => GetGameModeSetting(gameData.Mode);
    public BundleInfoConfig? BundleInfo => configData?.gameDataConfig.GetBundleInfoConfig(gameData.Map);

    /// <summary>
    /// Null without configData, so callers must handle a missing configuration.
    /// </summary>
    public GameModeSettingConfig? GetGameModeSetting(GameMode mode) => configData?.gameDataConfig.GetModeSetting(mode);
}
