/*
 * Defines how the lobby asks about unlocked features and experience points; LobbyLevels answers
 * it, and GameLobbyManager hands that out through GetLevelDataManager.
 */
using Client;
using Protocol.Rooms;

namespace QZ.Game;

/// <summary>Tells which maps and modes the player has unlocked.</summary>
public interface IGameLevelDataManager
{
    List<Feature> GetAllGameMapFeatures(bool isPublic);
    List<Feature> GetAllGameModeFeatures(bool isPublic);
    bool IsFeatureUnlocked(Feature? feature);
    int GetUnlockXPPointsFor(string id);
    int GetUnlockXPPointsForMode(GameMode mode, bool isPublic);
    /// <summary>
    /// May return null, which IsFeatureUnlocked accepts and answers with false.
    /// </summary>
    Feature? GetFeatureDataForMap(GameMap map, bool isPublic);
    Feature? GetFeatureDataForMode(GameMode mode, bool isPublic);
    int XPPointsEarned { get; }
    bool CanPlayMode(GameMode mode, bool isPublic);
}
