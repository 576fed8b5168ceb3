/*
 * Answers questions about map and mode features from the game's configuration and the player's
 * points, holding no state of its own. The configuration is read anew at each call and may be
 * null; lists are then empty, points 0 and features null.
 */
using Client;
using Protocol.Rooms;

namespace QZ.Game;

/// <summary>Tells the cards of the lobby's settings which maps and modes the player has unlocked.</summary>
public sealed class LobbyLevels : IGameLevelDataManager
{
    static GameConfigData? Config => GameManager.GetInstance().configData;

    public int XPPointsEarned => GameManager.GetInstance().GameData.ProfileStats.GetXPPoints();
    public List<Feature> GetAllGameMapFeatures(bool isPublic) => Config?.featureData.GetAllGameMapFeatures(isPublic) ?? [];
    public List<Feature> GetAllGameModeFeatures(bool isPublic) => Config?.featureData.GetAllGameModeFeatures(isPublic) ?? [];
    public bool IsFeatureUnlocked(Feature? feature) => feature != null && GameManager.GetInstance().IsFeatureUnlockedAtCurrentXP(feature.id);
    public int GetUnlockXPPointsFor(string id) => Config?.GetUnlockXPPointsForItem(id) ?? 0;
    /// <summary>
    /// Finds the mode's feature first, then looks up points by its id. 0 also stands for a mode
    /// without a feature.
    /// </summary>
    public int GetUnlockXPPointsForMode(GameMode mode, bool isPublic) =>
        GetFeatureDataForMode(mode, isPublic) is { } feature ? GetUnlockXPPointsFor(feature.id) : 0;
    public Feature? GetFeatureDataForMap(GameMap map, bool isPublic) => Config?.featureData.GetFeatureDataForMap(map, isPublic);
    public Feature? GetFeatureDataForMode(GameMode mode, bool isPublic) => Config?.featureData.GetFeatureDataForMode(mode, isPublic);
    /// <summary>
    /// Looks only at availability, not at the player's points, which IsFeatureUnlocked covers.
    /// </summary>
    public bool CanPlayMode(GameMode mode, bool isPublic) => GetFeatureDataForMode(mode, isPublic)?.isAvailable ?? false;
}
