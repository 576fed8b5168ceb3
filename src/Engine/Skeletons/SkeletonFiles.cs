namespace Engine;

/// <summary>Finds the skeletons of the content folder by their names.</summary>
static class SkeletonFiles
{
    const int kLargeFile = 200_000;

    static Dictionary<string, string> sFiles = [];
    static Dictionary<string, Task<SkeletonData?>> sPreloaded = [];

    /// <summary>Reads the skeletons in a folder of this name; those of all folders if the name is empty.</summary>
    internal static IEnumerable<SkeletonData> FindAll(string folder) =>
        sFiles.Values
            .Where(file => folder == "" || FolderOf(file).Equals(folder, StringComparison.OrdinalIgnoreCase))
            .Distinct() // a file may be listed under two names
            .Select(SkeletonData.Read);

    static string FolderOf(string file) => Path.GetFileName(Path.GetDirectoryName(file)!);

    internal static void Open(string content)
    {
        SkinFile.Clear();
        sFiles = new(StringComparer.OrdinalIgnoreCase);
        AddFiles(Path.Combine(content, "skeletons"), "*.json");
        // The skeletons of maps lie beside the images of the maps.
        AddFiles(Path.Combine(content, "art/maps"), "gates.json");
        if (!App.Options.Headless) ReadAhead();
    }

    static void AddFiles(string folder, string pattern)
    {
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.EnumerateFiles(folder, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            // A skeleton is found by its name or its path. If several have the same name, the name stands for the first one.
            sFiles.TryAdd(Path.GetFileNameWithoutExtension(file), file);
            sFiles.TryAdd(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'), file);
        }
    }

    internal static SkeletonData? Find(string name) => sFiles.TryGetValue(name, out var file) ? ReadOrWait(file) : null;

    /// <summary>Reads a skeleton, or waits until it is preloaded; null if it can't be read.</summary>
    internal static SkeletonData? ReadOrWait(string file) => sPreloaded.TryGetValue(file, out var ahead) ? ahead.Result : Read(file);

    // Reads large skeletons and their skins on worker threads. The skeleton that all players share takes longer to read than a frame may last.
    static void ReadAhead()
    {
        sPreloaded = [];
        // Each file has a thread of its own, since a thread of the pool would keep the megabytes that reading takes.
        foreach (var file in sFiles.Values.Distinct().Where(f => new FileInfo(f).Length > kLargeFile))
            sPreloaded[file] = Task.Factory.StartNew(() => Read(file), default, TaskCreationOptions.LongRunning, TaskScheduler.Default);
        Task.Run(() =>
        {
            foreach (var file in sPreloaded.Keys)
            {
                var skinFolder = Path.ChangeExtension(file, null);
                // A skin is read when it is first looked for, and then kept.
                foreach (var skin in Directory.EnumerateFiles(skinFolder, "*.svg")) SkinFile.Find(skinFolder, Path.GetFileNameWithoutExtension(skin));
            }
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
