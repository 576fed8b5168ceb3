namespace VelMora.Core;

/// <summary>Keeps copies of templates that are not shown just now, to be shown again.</summary>
public sealed class ObjectPool : Component
{
    [Field] List<StartupPool> startupPools = [];

    readonly Dictionary<Template, Queue<Node>> pooledObjects = [];
    readonly Dictionary<Node, Template> spawnedObjects = [];

    protected override void OnCreated()
    {
        foreach (var pool in startupPools) CreatePool(pool.prefab, pool.size);
    }

    /// <summary>Makes copies in advance; a template that has a pool keeps it as it is.</summary>
    public void CreatePool(Template template, int initialSize)
    {
        if (!pooledObjects.TryAdd(template, new())) return;
        for (int i = 0; i < initialSize; i++) PutAway(template.Make(Node), template);
    }

    /// <summary>The one that was put away first; a new one if there is none.</summary>
    public Node Spawn(Template template, Node parent)
    {
        CreatePool(template, 0);
        Node? copy = null;
        while (copy is null && pooledObjects[template].TryDequeue(out var next))
            if (next.IsAlive()) copy = next;
        if (copy is null)
        {
            copy = template.Make(parent);
        }
        else
        {
            copy.SetParent(parent);
            copy.Active = true;
        }
        spawnedObjects.Add(copy, template);
        return copy;
    }

    /// <summary>What is not from here goes for good.</summary>
    public void Recycle(Node copy)
    {
        if (spawnedObjects.Remove(copy, out var template)) PutAway(copy, template);
        else copy.Destroy();
    }

    public void RecycleAll(Template template)
    {
        foreach (var copy in spawnedObjects.Where(spawned => spawned.Value == template).Select(spawned => spawned.Key).ToList()) Recycle(copy);
    }

    /// <summary>Some may have gone with what they were put on.</summary>
    void PutAway(Node copy, Template template)
    {
        if (!copy.IsAlive()) return;
        copy.Active = false;
        copy.SetParent(Node);
        pooledObjects[template].Enqueue(copy);
    }
}
