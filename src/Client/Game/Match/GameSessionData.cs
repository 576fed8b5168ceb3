using Protocol.Rooms;

namespace Client;

/// <summary>The room together with the configuration that holds in it.</summary>
public readonly record struct GameSessionData(GameConfigData? configData, GameData gameData)
{
    public Actor? CurrentPlayer => gameData.State.MyPlayer();
    public GameModeSettingConfig? GameModeSettingConfig => GetGameModeSetting(gameData.Mode);
    public BundleInfoConfig? BundleInfo => configData?.gameDataConfig.GetBundleInfoConfig(gameData.Map);

    public GameModeSettingConfig? GetGameModeSetting(GameMode mode) => configData?.gameDataConfig.GetModeSetting(mode);
}
