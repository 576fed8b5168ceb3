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

    void OnMapLoaded(Node? made)
    {
        if (!Accept(made)) return;
        mapObject?.Destroy();
        mapObject = made;
        isMapReady = true;
    }

    void OnSoundLoaded(Node? made)
    {
        if (!Accept(made)) return;
        soundObject?.Destroy();
        soundObject = made;
        isSoundReady = true;
    }

    /// <summary>Whether a loaded part can be used. If loading has failed, requests both parts again. If the match is over, destroys the part.</summary>
    bool Accept(Node? made)
    {
        if (!this.IsAlive())
        {
            made?.Destroy();
            return false;
        }
        if (made is not null) return true;
        Unschedule(LoadResources);
        Schedule(LoadResources, kRetryDelay);
        return false;
    }
}
