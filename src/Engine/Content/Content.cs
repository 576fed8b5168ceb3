using System.Collections.Concurrent;
using System.Text.Json;
using System.Xml;

namespace Engine;

/// <summary>Finds the content of the game, such as templates, images, sounds and data records.</summary>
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
        Register(Pictures.FindTexture, TexturesIn);
        Register(Font.Find, _ => []);
        Register(AnimatorData.Read, "animations");
    }

    /// <summary>Finds content by name, and keeps it for later calls. Null means that there is none or that its file is faulty.</summary>
    public static T? Get<T>(string name) => Get(typeof(T), name) is T found ? found : default;

    public static T[] GetAll<T>(string folder)
    {
        if (sKinds.TryGetValue(typeof(T), out var kind)) return [.. kind.All(folder).OfType<T>()];
        return [.. ContentFiles.Names(folder, "config").Select(Get<T>).OfType<T>()];
    }

    /// <summary>
    /// Reads a text file by its path in <c>content/config</c> or <c>content</c>, with or without extension: <c>jsons/heros</c>, <c>trees/Brawler</c>. Null if
    /// there is none.
    /// </summary>
    public static string? Text(string path)
    {
        foreach (var folder in (ReadOnlySpan<string>)["config", ""])
        {
            var root = Path.GetFullPath(Path.Combine(ContentFiles.Root, folder));
            foreach (var ending in (ReadOnlySpan<string>)["", ".json", ".txt", ".xml"])
            {
                var file = Path.GetFullPath(Path.Combine(root, path + ending));
                // A path with ".." must not lead out of the folder.
                bool isInside = file.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal);
                if (isInside && File.Exists(file)) return File.ReadAllText(file);
            }
        }
        return null;
    }

    /// <summary>Names of the content that has all of these labels.</summary>
    public static string[] Locate(params string[] labels) => sLabels.Locate(labels);

    /// <summary>Reads templates on a worker thread and compiles the classes they use, so that the first copy is made about as fast as later ones.</summary>
    public static void ReadAhead(params IEnumerable<string> templates)
    {
        string[] names = [.. templates];
        Task.Run(() =>
        {
            foreach (var name in names) Get<Template>(name)?.Pattern?.CompileClasses();
        }).Forget();
    }

    /// <summary>
    /// Loads the images of a template on worker threads. Only for a screen that opens within seconds, since images that nobody shows are soon unloaded.
    /// </summary>
    public static void ReadPictures(string template) => Task.Run(() => Get<Template>(template)?.Pattern?.ReadPictures()).Forget();

    /// <summary>Does nothing, since the content is opened together with the game.</summary>
    public static Job Start() => Jobs.Add(new Job(), () => true);

    public static Job<T> Load<T>(string address) => Jobs.Add(new Job<T>(), () => Get<T>(address));

    public static Job<T[]> LoadAll<T>(params string[] labels) => Jobs.Add(new Job<T[]>(), () => Locate(labels).Select(Get<T>).OfType<T>().ToArray());

    public static Job<Node> Make(string address, Node? parent = null) => Jobs.Add(new Job<Node>(), () => Get<Template>(address)?.Make(parent));

    /// <summary>Bytes still to download: always 0, since all content comes with the game.</summary>
    public static Job<long> Size(params string[] labels) => Jobs.Add(new Job<long>(), () => 0L);

    /// <summary>Does nothing, since all content comes with the game.</summary>
    public static Job Download(params string[] labels) => Jobs.Add(new Job(), () => true);

    /// <summary>Registers how content of one type is read by its name, and how all of it in a folder is found.</summary>
    internal static void Register<T>(Func<string, T?> read, Func<string, IEnumerable<T>> all) where T : class => sKinds[typeof(T)] = new ContentKind(read, all);

    /// <summary>Registers a type of content whose pieces are files in these top-level folders.</summary>
    internal static void Register<T>(Func<string, T?> read, params string[] folders) where T : class
    {
        sKinds[typeof(T)] = new ContentKind(Find, FindAll);

        T? Find(string name) => ContentFiles.Find(name, folders) is { } file ? ReadFile(file, read) : null;
        IEnumerable<T> FindAll(string within) => ContentFiles.Names(within, folders).Select(Get<T>).OfType<T>();
    }

    static IEnumerable<Texture> TexturesIn(string folder) =>
        Pictures.FindAll(folder).Select(sprite => Pictures.FindTexture($"{folder}/{sprite.Name}")!);

    internal static object? Get(Type type, string name)
    {
        if (name == "") return null;
        var key = (type, name.ToLowerInvariant());
        if (sLoaded.TryGetValue(key, out var known)) return known;
        // Read by the name as it is written, since font files are only found by their exact name.
        var content = Read(type, name);
        // Another thread may have read the same content meanwhile. Then all use the one that was first.
        return sLoaded.GetOrAdd(key, content);
    }

    internal static bool Has(Type type, string name) => Get(type, name) is not null;

    /// <summary>Opens a content folder, and forgets all content that was found by name before.</summary>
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
