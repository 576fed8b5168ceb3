/*
 * Keeps one list of unlockable features and searches it by type, privacy, value or id. Load
 * replaces the list with the one from the JSON file; before that, searches find nothing. The
 * single lookups return the first match in file order, or null, and most of the filters go through
 * Is.
 */
using System.Text.Json.Serialization;
using Protocol.Rooms;

namespace Client;

/// <summary>The modes and maps that players can unlock.</summary>
public sealed class GameFeatureData : IConfigData
{
    public const string kMode = "mode", kMap = "map";

    [JsonPropertyName("zor_feat")] public List<Feature> features { get; set; } = [];
    [JsonPropertyName("ver")] public float version { get; set; }

    [JsonIgnore] public string FileName => "jsons/zor_feat";
    [JsonIgnore] public string RootKey => "zor_feat";

    public void Load()
    {
        // The file is read into a separate instance, whose list is then shared by this one.
        var file = ConfigFile.Read<GameFeatureData>(FileName);
        features = file.features;
        version = file.version;
    }

    /// <summary>
    /// Returns a new list, but its features are the shared objects.
    /// </summary>
    public List<Feature> GetAllGameModeFeatures() => features.FindAll(feature => feature.type == kMode);
    public List<Feature> GetAllGameModeFeatures(bool isPublic) => features.FindAll(feature => Is(feature, kMode, isPublic));
    public List<Feature> GetAllGameMapFeatures() => features.FindAll(feature => feature.type == kMap);
    public List<Feature> GetAllGameMapFeatures(bool isPublic) => features.FindAll(feature => Is(feature, kMap, isPublic));
    /// <summary>
    /// Type and privacy are checked first, so valueAsInt converts only values of matching features;
    /// a value that isn't numeric would throw there. A null value converts to 0 and so matches the
    /// mode numbered 0.
    /// </summary>
    public Feature? GetFeatureDataForMode(GameMode mode, bool isPublic) =>
        features.Find(feature => Is(feature, kMode, isPublic) && feature.valueAsInt == (int)mode);
    public Feature? GetFeatureDataForMap(GameMap map, bool isPublic) => features.Find(feature => Is(feature, kMap, isPublic) && feature.valueAsInt == (int)map);
    public Feature? GetFeatureDataForTutorial(string type, bool isPublic) => features.Find(feature => Is(feature, type, isPublic) && feature.showTutorial);
    public Feature? GetFeatureDataForModeTutorial(bool isPublic) => GetFeatureDataForTutorial(kMode, isPublic);
    public Feature? GetFeatureDataForId(string id) => features.Find(feature => feature.id == id);
    public static int GetPrivacyValue(bool isPublic) => isPublic ? 0 : 1;

    static bool Is(Feature feature, string type, bool isPublic) => feature.type == type && feature.privacy == GetPrivacyValue(isPublic);
}
