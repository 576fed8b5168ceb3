namespace Engine;

/// <summary>All skeletons of the content folder by their names.</summary>
static class SkeletonFiles
{
    static Dictionary<string, string> sFiles = [];

    internal static IEnumerable<SkeletonData> FindAll(string folder) =>
        sFiles.Where(f => Path.GetFileName(Path.GetDirectoryName(f.Value)!).Equals(folder, StringComparison.OrdinalIgnoreCase)).Select(f => f.Value).Distinct().Select(SkeletonData.Read);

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
    }

    internal static SkeletonData? Find(string name)
    {
        if (!sFiles.TryGetValue(name, out var file)) return null;
        try { return SkeletonData.Read(file); }
        catch (Exception error) when (error is FormatException or System.Text.Json.JsonException or KeyNotFoundException or IOException)
        {
            Log.Write($"{file}: {error.Message}");
            return null;
        }
    }
}
