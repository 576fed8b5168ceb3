using System.Numerics;
using Engine;

namespace VelMora.Core;

/// <summary>Keeps unused copies of templates, to use them again. There is one instance for the whole game.</summary>
public sealed class ObjectPool : Component
{
    static ObjectPool? sInstance;

    [Field] StartupPoolMode startupPoolMode = StartupPoolMode.Awake;
    [Field] List<StartupPool> startupPools = [];

    readonly Dictionary<Template, List<Node>> pooledObjects = [];
    readonly Dictionary<Node, Template> spawnedObjects = [];
    bool startupPoolsCreated;

    public static ObjectPool instance
    {
        get
        {
            if (!sInstance.IsAlive()) sInstance = Scenes.Find<ObjectPool>(includeInactive: true) ?? new Node(nameof(ObjectPool)).Add<ObjectPool>();
            return sInstance;
        }
    }

    protected override void OnCreated()
    {
        sInstance = this;
        if (startupPoolMode == StartupPoolMode.Awake) CreateStartupPools();
    }

    protected override void OnFirstFrame()
    {
        if (startupPoolMode == StartupPoolMode.Start) CreateStartupPools();
    }

    /// <summary>Fills the pools that are configured for the start. Does nothing when called again.</summary>
    public static void CreateStartupPools()
    {
        if (instance.startupPoolsCreated) return;
        instance.startupPoolsCreated = true;
        foreach (var pool in instance.startupPools) CreatePool(pool.prefab, pool.size);
    }

    /// <summary>Creates a pool with some copies, unless the template has one already.</summary>
    public static void CreatePool(Template template, int initialSize)
    {
        if (!instance.pooledObjects.TryAdd(template, [])) return;
        for (int i = 0; i < initialSize; i++) Recycle(template.Make(instance.Node), template);
    }

    /// <summary>Takes a copy out of the template's pool, or creates one if the pool is empty.</summary>
    /// <param name="angle">Degrees. Angle and position are relative to the parent.</param>
    public static Node Spawn(Template template, Node? parent = null, Vector2 position = default, float angle = 0)
    {
        CreatePool(template, initialSize: 0);
        var idle = instance.pooledObjects[template];
        // Some copies may have been destroyed in the meantime.
        idle.RemoveAll(gone => !gone.IsAlive());
        Node copy;
        if (idle.Count == 0) copy = template.Make(parent);
        else
        {
            copy = idle[0];
            idle.RemoveAt(0);
            copy.SetParent(parent);
        }
        copy.Position = position;
        copy.Angle = angle;
        copy.Active = true;
        instance.spawnedObjects.Add(copy, template);
        return copy;
    }

    /// <summary>Returns a spawned copy to its pool. Any other node is destroyed.</summary>
    public static void Recycle(Node copy)
    {
        if (instance.spawnedObjects.TryGetValue(copy, out var template)) Recycle(copy, template);
        else copy.Destroy();
    }

    /// <summary>Returns a copy to the pool of its template. The template must have a pool already.</summary>
    public static void Recycle(Node copy, Template template)
    {
        instance.spawnedObjects.Remove(copy);
        if (!copy.IsAlive()) return;
        instance.pooledObjects[template].Add(copy);
        copy.Active = false;
        copy.SetParent(instance.Node);
    }

    public static void RecycleAll(Template template) => GetSpawned(template).ForEach(Recycle);

    public static void RecycleAll()
    {
        foreach (var copy in instance.spawnedObjects.Keys.ToList()) Recycle(copy);
    }

    public static bool IsSpawned(Node copy) => instance.spawnedObjects.ContainsKey(copy);

    public static int CountPooled(Template template) => instance.pooledObjects.GetValueOrDefault(template)?.Count ?? 0;

    public static int CountSpawned(Template template) => instance.spawnedObjects.Values.Count(template.Equals);

    public static int CountAllPooled() => instance.pooledObjects.Values.Sum(idle => idle.Count);

    /// <param name="list">List to fill. It is cleared first, unless <paramref name="append"/> is true.</param>
    public static List<Node> GetPooled(Template template, List<Node>? list = null, bool append = false) =>
        Fill(list, append, instance.pooledObjects.GetValueOrDefault(template) ?? []);

    /// <inheritdoc cref="GetPooled"/>
    public static List<Node> GetSpawned(Template template, List<Node>? list = null, bool append = false) =>
        Fill(list, append, instance.spawnedObjects.Where(spawned => spawned.Value == template).Select(spawned => spawned.Key));

    public static void DestroyPooled(Template template)
    {
        if (!instance.pooledObjects.TryGetValue(template, out var idle)) return;
        idle.ForEach(copy => copy.Destroy());
        idle.Clear();
    }

    public static void DestroyAll(Template template)
    {
        RecycleAll(template);
        DestroyPooled(template);
    }

    static List<Node> Fill(List<Node>? list, bool append, IEnumerable<Node> copies)
    {
        list ??= [];
        if (!append) list.Clear();
        list.AddRange(copies);
        return list;
    }
}
