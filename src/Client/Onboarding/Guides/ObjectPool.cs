namespace VelMora.Core;

/// <summary>Keeps copies of templates that are not shown just now, to be shown again.</summary>
public sealed class ObjectPool : Component
{
    readonly Dictionary<Template, Queue<Node>> pooledObjects = [];
    readonly Dictionary<Node, Template> spawnedObjects = [];

    /// <summary>The one that was put away first; a new one if there is none.</summary>
    public Node Spawn(Template template, Node parent)
    {
        var idle = IdleOf(template);
        Node? copy = null;
        while (copy is null && idle.TryDequeue(out var next))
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

    /// <summary>Some may have gone with what they were put on.</summary>
    public void RecycleAll(Template template)
    {
        foreach (var copy in spawnedObjects.Where(spawned => spawned.Value == template).Select(spawned => spawned.Key).ToList())
        {
            spawnedObjects.Remove(copy);
            if (!copy.IsAlive()) continue;
            copy.Active = false;
            copy.SetParent(Node);
            IdleOf(template).Enqueue(copy);
        }
    }

    Queue<Node> IdleOf(Template template) => pooledObjects.TryGetValue(template, out var idle) ? idle : pooledObjects[template] = [];
}
