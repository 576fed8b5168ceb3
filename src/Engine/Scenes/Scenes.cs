namespace Engine;

/// <summary>Loads scenes, and finds nodes and components in the whole tree.</summary>
public static class Scenes
{
    public static string Active { get; private set; } = "";
    public static Action<string>? Loaded { get; set; }

    /// <summary>Loads a scene by its name or path. The old scene stays until the new one was read; if that fails, nothing changes.</summary>
    public static Job Load(string name)
    {
        var plain = ContentFiles.NameOf(name);
        return Jobs.Add(new Job(), () => Change(plain));
    }

    public static bool Exists(string name) => ContentFiles.Find(name, "scenes") is not null;

    /// <summary>Finds the first component of a type in the tree, where nodes that outlive their scene come first.</summary>
    public static T? Find<T>(bool includeInactive = false)
    {
        foreach (var root in Stage.Lasting)
            if (root.GetBelow<T>(includeInactive) is { } found) return found;
        foreach (var root in Stage.Scene)
            if (root.GetBelow<T>(includeInactive) is { } found) return found;
        return default;
    }

    public static T[] FindAll<T>(bool includeInactive = false)
    {
        var found = new List<T>();
        foreach (var root in Stage.Roots()) found.AddRange(root.GetAllBelow<T>(includeInactive));
        return [.. found];
    }

    public static Node? FindNode(string name) => Find(node => node.Name == name);

    public static Node? FindTag(string tag) => Find(node => node.Tag == tag);

    internal static void Clear()
    {
        Active = "";
        Loaded = null;
    }

    static object? Change(string name)
    {
        if (ContentFiles.Find(name, "scenes") is not { } file || TemplateReader.Read(file) is not { } pattern)
        {
            Log.Write($"There is no scene {name}");
            return null;
        }
        Stage.EndScene();
        ImageCleanup.BeginScene();
        // Releases the old scene's memory before the new scene needs as much again.
        if (GameWindow.IsOpen) ProcessMemory.Tidy();
        Active = Path.GetFileNameWithoutExtension(file);
        pattern.Make(parent: null);
        Safely.Call(Loaded, Active);
        return Active;
    }

    static Node? Find(Predicate<Node> wanted)
    {
        foreach (var root in Stage.Roots())
        {
            if (!root.IsActive) continue;
            if (wanted(root)) return root;
            foreach (var node in root.Below)
                if (node.IsActive && wanted(node)) return node;
        }
        return null;
    }
}
