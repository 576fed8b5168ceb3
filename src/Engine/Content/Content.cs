using System.Collections.Concurrent;

namespace Engine;

/// <summary>Everything in the content folder, by name.</summary>
public static class Content
{
    static readonly Dictionary<Type, ContentKind> sKinds = [];
    static readonly ConcurrentDictionary<(Type, string), object?> sLoaded = new();
    static Labels sLabels = new([]);

    static Content()
    {
        Register(ReadTemplate, within => ContentFiles.Names(within, ContentFiles.Templates));
    }

    /// <summary>Null if there is none of that name.</summary>
    public static T? Get<T>(string name) => Get(typeof(T), name) is T found ? found : default;

    /// <summary>All in a folder.</summary>
    public static T[] GetAll<T>(string folder)
    {
        var names = sKinds.TryGetValue(typeof(T), out var kind) ? kind.Names(folder) : ContentFiles.Names(folder, "config");
        return [.. names.Select(Get<T>).OfType<T>()];
    }

    /// <summary>The text of a configuration file, by its whole path: <c>jsons/heros</c>.</summary>
    public static string? Text(string path)
    {
        var root = Path.GetFullPath(Path.Combine(ContentFiles.Root, "config"));
        foreach (var ending in (ReadOnlySpan<string>)["", ".json", ".txt"])
        {
            var file = Path.GetFullPath(Path.Combine(root, path + ending));
            if (file.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file)) return File.ReadAllText(file);
        }
        return null;
    }

    /// <summary>The names that carry all these labels.</summary>
    public static string[] Locate(params string[] labels) => sLabels.Locate(labels);

    public static Job Start() => Jobs.Add(new Job(), () => true);

    public static Job<T> Load<T>(string address) => Jobs.Add(new Job<T>(), () => Get<T>(address));

    public static Job<T[]> LoadAll<T>(params string[] labels) => Jobs.Add(new Job<T[]>(), () => Locate(labels).Select(Get<T>).OfType<T>().ToArray());

    public static Job<Node> Make(string address, Node? parent = null) => Jobs.Add(new Job<Node>(), () => Get<Template>(address)?.Make(parent));

    /// <summary>What is still to download: nothing, all content comes with the game.</summary>
    public static Job<long> Size(params string[] labels) => Jobs.Add(new Job<long>(), () => 0L);

    public static Job Download(params string[] labels) => Jobs.Add(new Job(), () => true);

    /// <summary>For each kind of content: how to read one by its name, and which names there are in a folder (empty: all).</summary>
    internal static void Register<T>(Func<string, T?> read, Func<string, IEnumerable<string>> names) where T : class =>
        sKinds[typeof(T)] = new ContentKind(typeof(T), read, names);

    internal static object? Get(Type type, string name)
    {
        if (name == "") return null;
        var plain = ContentFiles.NameOf(name);
        return sLoaded.GetOrAdd((type, plain.ToLowerInvariant()), static (_, asked) => Read(asked.type, asked.plain), (type, plain));
    }

    internal static bool Has(Type type, string name) => Get(type, name) is not null;

    /// <summary>Takes another folder, or the same one as it is now.</summary>
    internal static void Open(string folder)
    {
        ContentFiles.Open(folder);
        sLoaded.Clear();
        sLabels = Labels.Read(Path.Combine(folder, "groups.json"));
        if (File.Exists(Path.Combine(folder, "layers.json"))) Layers.Read(Path.Combine(folder, "layers.json"));
    }

    static object? Read(Type type, string name)
    {
        if (sKinds.TryGetValue(type, out var kind)) return kind.Read(name);
        return ContentFiles.Find(name, "config") is { } file ? DataReader.ReadFile(file, type) : null;
    }

    static Template? ReadTemplate(string name) =>
        ContentFiles.Find(name, ContentFiles.Templates) is { } file ? new Template(Path.GetFileNameWithoutExtension(file), () => TemplateReader.Read(file)) : null;
}
