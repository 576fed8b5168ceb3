using Client;

namespace QZ.Core;

/// <summary>Loads the objects and the sounds of a match's map. It tries again until it has both, since there is no match without them.</summary>
public sealed class GameResourceLoader : Component
{
    const float kRetryDelay = 1;

    [Field] internal MapView mMap = null!;

    static GameResourceLoader? instance;
    Node? mapObject;
    bool isMapReady, isSoundReady;

    [Template] public string mapAddress { get; set; } = "map_jb";
    [Template] public string soundAddress { get; set; } = "sound_jb";

    /// <summary>The loader of the running match; null if there is none.</summary>
    public static GameResourceLoader? Instance => instance;

    public Node? soundObject { get; private set; }
    public bool HasInstantiatedResources => isMapReady && isSoundReady;

    protected override void OnCreated()
    {
        instance = this;
        LoadResources();
    }

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    void LoadResources()
    {
        if (mapAddress == "") isMapReady = true;
        else AssetDLCManager.InstantiateObject(mapAddress, mMap.Node, (_, made) => OnMapLoaded(made as Node));
        if (soundAddress == "") isSoundReady = true;
        else AssetDLCManager.InstantiateObject(soundAddress, Node, (_, made) => OnSoundLoaded(made as Node));
    }

    /// <param name="made">The map's objects; null if loading them has failed.</param>
    void OnMapLoaded(Node? made)
    {
        if (!this.IsAlive()) made?.Destroy(); // The match is over.
        else if (made is null) RetryBoth();
        else
        {
            // If only the sounds have failed, the map is loaded a second time, too.
            mapObject?.Destroy();
            mapObject = made;
            isMapReady = true;
        }
    }

    /// <param name="made">The map's sounds; null if loading them has failed.</param>
    void OnSoundLoaded(Node? made)
    {
        if (!this.IsAlive()) made?.Destroy();
        else if (made is null) RetryBoth();
        else
        {
            soundObject?.Destroy();
            soundObject = made;
            isSoundReady = true;
        }
    }

    /// <summary>Loads the map and the sounds again after a moment.</summary>
    void RetryBoth()
    {
        // If both have failed, one retry is enough.
        Unschedule(LoadResources);
        Schedule(LoadResources, kRetryDelay);
    }
}
