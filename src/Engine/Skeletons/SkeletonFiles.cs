namespace Engine;

/// <summary>All skeletons of the content folder by their names.</summary>
static class SkeletonFiles
{
    const int kLarge = 200_000;

    static Dictionary<string, string> sFiles = [];
    static Dictionary<string, Task<SkeletonData?>> sAhead = [];

    internal static IEnumerable<SkeletonData> FindAll(string folder) =>
        sFiles.Where(f => folder == "" || Path.GetFileName(Path.GetDirectoryName(f.Value)!).Equals(folder, StringComparison.OrdinalIgnoreCase))
            .Select(f => f.Value).Distinct().Select(SkeletonData.Read);

    internal static void Open(string content)
    {
        SkinFile.Clear();
        sFiles = new(StringComparer.OrdinalIgnoreCase);
        // those of the maps lie beside the maps' pictures
        foreach (var (folder, within) in (ReadOnlySpan<(string, string)>)[("skeletons", "*.json"), ("art/maps", "gates.json")])
        {
            var root = Path.Combine(content, folder);
            if (!Directory.Exists(root)) continue;
            foreach (var file in Directory.EnumerateFiles(root, within, SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                sFiles.TryAdd(Path.GetFileNameWithoutExtension(file), file);
                sFiles.TryAdd(Path.ChangeExtension(Path.GetRelativePath(root, file), null).Replace('\\', '/'), file);
            }
        }
        if (!App.Options.Headless) ReadAhead();
    }

    internal static SkeletonData? Find(string name) => sFiles.TryGetValue(name, out var file) ? ReadOnce(file) : null;

    internal static SkeletonData? ReadOnce(string file) => sAhead.TryGetValue(file, out var ahead) ? ahead.Result : Read(file);

    // The figure that all people are takes longer to read than a frame may last.
    static void ReadAhead()
    {
        sAhead = [];
        // Each on a thread of its own: what its reading takes, some megabytes, the pool's threads would keep for the next one.
        foreach (var file in sFiles.Values.Distinct().Where(f => new FileInfo(f).Length > kLarge))
            sAhead[file] = Task.Factory.StartNew(() => Read(file), default, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        Task.Run(() =>
        {
            foreach (var file in sAhead.Keys)
                foreach (var skin in Directory.EnumerateFiles(Path.ChangeExtension(file, null), "*.svg"))
                    SkinFile.Find(Path.ChangeExtension(file, null), Path.GetFileNameWithoutExtension(skin));
        }).Forget();
    }

    static SkeletonData? Read(string file)
    {
        try { return SkeletonData.Read(file); }
        catch (Exception error) when (error is FormatException or System.Text.Json.JsonException or KeyNotFoundException or IOException)
        {
            Log.Write($"{file}: {error.Message}");
            return null;
        }
    }
}
