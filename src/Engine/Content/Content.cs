using System.Collections.Concurrent;
using System.Text.Json;
using System.Xml;

namespace Engine;

/// <summary>Everything in the content folder, by name.</summary>
public static class Content
{
    static readonly Dictionary<Type, ContentKind> sKinds = [];
    static readonly ConcurrentDictionary<(Type, string), object?> sLoaded = new();
    static Labels sLabels = new([]);

    static Content()
    {
        Register(Pictures.Find, Pictures.FindAll);
        Register(file => new Template(Path.GetFileNameWithoutExtension(file), () => TemplateReader.Read(file)), ContentFiles.Templates);
        Register(file => new Sound(SoundRecipe.Read(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file))), "sounds");
        Register(SkeletonFiles.Find, SkeletonFiles.FindAll);
        Register(Pictures.FindTexture, folder => Pictures.FindAll(folder).Select(s => Pictures.FindTexture($"{folder}/{s.Name}")!));
        Register(Font.Find, _ => []);
        Register(AnimatorData.Read, "animations");
    }

    /// <summary>Null if there is none of that name.</summary>
    public static T? Get<T>(string name) => Get(typeof(T), name) is T found ? found : default;

    public static T[] GetAll<T>(string folder) =>
        [.. sKinds.TryGetValue(typeof(T), out var kind) ? kind.All(folder).OfType<T>() : ContentFiles.Names(folder, "config").Select(Get<T>).OfType<T>()];

    /// <summary>The text of a file, by its whole path in <c>content/config</c> or in <c>content</c>: <c>jsons/heros</c>, <c>trees/Brawler</c>.</summary>
    public static string? Text(string path)
    {
        foreach (var folder in (ReadOnlySpan<string>)["config", ""])
        {
            var root = Path.GetFullPath(Path.Combine(ContentFiles.Root, folder));
            foreach (var ending in (ReadOnlySpan<string>)["", ".json", ".txt", ".xml"])
            {
                var file = Path.GetFullPath(Path.Combine(root, path + ending));
                if (file.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(file)) return File.ReadAllText(file);
            }
        }
        return null;
    }

    /// <summary>The names that carry all these labels.</summary>
    public static string[] Locate(params string[] labels) => sLabels.Locate(labels);

    /// <summary>On a worker, so that the first copy of each is made about as fast as all later ones.</summary>
    public static void ReadAhead(params IEnumerable<string> templates)
    {
        string[] names = [.. templates];
        Task.Run(() =>
        {
            foreach (var name in names) Get<Template>(name)?.Pattern?.CompileClasses();
        }).Forget();
    }

    /// <summary>For a screen that opens within seconds: its pictures too, which nobody would keep for longer.</summary>
    public static void ReadPictures(string template) => Task.Run(() => Get<Template>(template)?.Pattern?.ReadPictures()).Forget();

    public static Job Start() => Jobs.Add(new Job(), () => true);

    public static Job<T> Load<T>(string address) => Jobs.Add(new Job<T>(), () => Get<T>(address));

    public static Job<T[]> LoadAll<T>(params string[] labels) => Jobs.Add(new Job<T[]>(), () => Locate(labels).Select(Get<T>).OfType<T>().ToArray());

    public static Job<Node> Make(string address, Node? parent = null) => Jobs.Add(new Job<Node>(), () => Get<Template>(address)?.Make(parent));

    /// <summary>What is still to download: nothing, all content comes with the game.</summary>
    public static Job<long> Size(params string[] labels) => Jobs.Add(new Job<long>(), () => 0L);

    public static Job Download(params string[] labels) => Jobs.Add(new Job(), () => true);

    /// <summary>Each part of the engine registers here how its content is found: by name, and all in a folder.</summary>
    internal static void Register<T>(Func<string, T?> read, Func<string, IEnumerable<T>> all) where T : class => sKinds[typeof(T)] = new ContentKind(read, all);

    /// <summary>For content of which each piece is a file in one of these uppermost folders.</summary>
    internal static void Register<T>(Func<string, T?> read, params string[] folders) where T : class =>
        sKinds[typeof(T)] = new ContentKind(
            name => ContentFiles.Find(name, folders) is { } file ? ReadFile(file, read) : null,
            within => ContentFiles.Names(within, folders).Select(Get<T>).OfType<T>());

    internal static object? Get(Type type, string name) =>
        name == "" ? null : sLoaded.GetOrAdd((type, name.ToLowerInvariant()), static (_, asked) => Read(asked.type, asked.name), (type, name));

    internal static bool Has(Type type, string name) => Get(type, name) is not null;

    /// <summary>Takes another folder, or the same one as it is now.</summary>
    internal static void Open(string folder)
    {
        ContentFiles.Open(folder);
        sLoaded.Clear();
        sLabels = Labels.Read(Path.Combine(folder, "groups.json"));
    }

    static object? Read(Type type, string name)
    {
        if (sKinds.TryGetValue(type, out var kind)) return kind.Read(name);
        return ContentFiles.Find(name, "config") is { } file ? DataReader.ReadFile(file, type) : null;
    }

    static T? ReadFile<T>(string file, Func<string, T?> read) where T : class
    {
        try
        {
            return read(file);
        }
        catch (Exception error) when (error is JsonException or XmlException
            or FormatException or KeyNotFoundException or InvalidOperationException or IOException)
        {
            TemplateProblems.Add($"{Path.GetRelativePath(ContentFiles.Root, file)}: {error.Message}");
            return null;
        }
    }
}
