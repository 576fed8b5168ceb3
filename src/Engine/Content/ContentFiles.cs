namespace Engine;

/// <summary>All files of the content folder by name: the last part of the path without its ending, in any case.</summary>
static class ContentFiles
{
    internal static readonly string[] Templates = ["screens", "cells", "objects", "effects"];

    static Dictionary<string, Dictionary<string, string>> sFolders = [];

    internal static string Root { get; private set; } = "";

    /// <summary>Looks through the folder anew.</summary>
    internal static void Open(string root)
    {
        Root = Path.GetFullPath(root);
        var folders = new Dictionary<string, Dictionary<string, string>>(StringComparer.OrdinalIgnoreCase);
        if (Directory.Exists(Root))
        {
            foreach (var file in Directory.EnumerateFiles(Root, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            {
                // notes for people
                if (file.EndsWith(".md", StringComparison.Ordinal)) continue;
                var path = Path.GetRelativePath(Root, file).Replace('\\', '/');
                var end = path.IndexOf('/');
                var top = end < 0 ? "" : path[..end];
                if (!folders.TryGetValue(top, out var files)) folders.Add(top, files = new(StringComparer.OrdinalIgnoreCase));
                files.TryAdd(Path.GetFileNameWithoutExtension(file), file);
            }
        }
        sFolders = folders;
    }

    /// <summary>The file of that name in one of the uppermost folders, those below them included.</summary>
    internal static string? Find(string name, params ReadOnlySpan<string> folders)
    {
        var plain = NameOf(name);
        foreach (var folder in folders)
            if (sFolders.TryGetValue(folder, out var files) && files.TryGetValue(plain, out var file)) return file;
        return null;
    }

    internal static bool Exists(string name) => sFolders.Values.Any(files => files.ContainsKey(NameOf(name)));

    /// <summary>
    /// The names in the uppermost folders (none: in all), in the order of their paths; with <paramref name="within"/> only those in a folder of
    /// that name or path.
    /// </summary>
    internal static IEnumerable<string> Names(string within, params string[] folders)
    {
        foreach (var folder in folders.Length == 0 ? [.. sFolders.Keys] : folders)
        {
            if (!sFolders.TryGetValue(folder, out var files)) continue;
            foreach (var (name, file) in files)
            {
                var inside = "/" + Path.GetRelativePath(Root, Path.GetDirectoryName(file)!).Replace('\\', '/') + "/";
                if (within == "" || inside.Contains($"/{within.Trim('/')}/", StringComparison.OrdinalIgnoreCase)) yield return name;
            }
        }
    }

    internal static string NameOf(string path)
    {
        var name = path[(path.LastIndexOfAny(['/', '\\']) + 1)..];
        var picture = name.IndexOf('[');
        if (picture >= 0 && name.EndsWith(']')) return name[(picture + 1)..^1];
        // a dot only begins an ending when letters follow: "v1.2" is a name
        var dot = name.LastIndexOf('.');
        return dot > 0 && dot < name.Length - 1 && name.AsSpan(dot + 1).IndexOfAnyExceptInRange('A', 'z') < 0 ? name[..dot] : name;
    }
}
