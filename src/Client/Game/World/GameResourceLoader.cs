using Client;

namespace QZ.Core;

/// <summary>Lays out what belongs to the map of a match, and its sounds. It never gives up: without them there is nothing to do.</summary>
public sealed class GameResourceLoader : Component
{
    const float kAgainAfter = 1;

    [Field] internal MapView mMap = null!;

    static GameResourceLoader? instance;
    Node? mapObject;
    bool isMapReady, isSoundReady;

    [Template] public string mapAddress { get; set; } = "map_jb";
    [Template] public string soundAddress { get; set; } = "sound_jb";

    /// <summary>Null outside a match on such a map.</summary>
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
        else AssetDLCManager.InstantiateObject(mapAddress, mMap.Node, (_, made) => isMapReady = Keep(made, old: mapObject, made => mapObject = made));
        if (soundAddress == "") isSoundReady = true;
        else AssetDLCManager.InstantiateObject(soundAddress, Node, (_, made) => isSoundReady = Keep(made, old: soundObject, made => soundObject = made));
    }

    /// <summary>If one of the two failed, both begin again, and what is newer stays.</summary>
    bool Keep(object? made, Node? old, Action<Node> keep)
    {
        if (!this.IsAlive())
        {
            (made as Node)?.Destroy();
            return false;
        }
        if (made is not Node node)
        {
            Unschedule(LoadResources);
            Schedule(LoadResources, kAgainAfter);
            return old is not null;
        }
        old?.Destroy();
        keep(node);
        return true;
    }
}
