using Client;
using Protocol.Rooms;

namespace QZ.Game;

/// <summary>Which maps and modes the player has reached.</summary>
public interface IGameLevelDataManager
{
    List<Feature> GetAllGameMapFeatures(bool isPublic);
    List<Feature> GetAllGameModeFeatures(bool isPublic);
    bool IsFeatureUnlocked(Feature? feature);
    int GetUnlockXPPointsFor(string id);
    int GetUnlockXPPointsForMode(GameMode mode, bool isPublic);
    Feature? GetFeatureDataForMap(GameMap map, bool isPublic);
    Feature? GetFeatureDataForMode(GameMode mode, bool isPublic);
    int XPPointsEarned { get; }
    bool CanPlayMode(GameMode mode, bool isPublic);
}
