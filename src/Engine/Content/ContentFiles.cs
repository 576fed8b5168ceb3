namespace Engine;

/// <summary>Index of the files in the content folder. The name of a file is the last part of its path, without extension and regardless of case.</summary>
static class ContentFiles
{
    /// <summary>Top-level folders that contain templates.</summary>
    internal static readonly string[] Templates = ["screens", "cells", "objects", "effects"];

    /// <summary>Paths of the files, by top-level folder and then by name.</summary>
    static Dictionary<string, Dictionary<string, string>> sFolders = [];

    internal static string Root { get; private set; } = "";

    /// <summary>Builds the index of a content folder.</summary>
    internal static void Open(string root)
    {
        Root = Path.GetFullPath(root);
        sFolders = BuildIndex();
    }

    static Dictionary<string, Dictionary<string, string>> BuildIndex()
    {
        var folders = new Dictionary<string, Dictionary<string, string>>(StringComparer.OrdinalIgnoreCase);
        if (!Directory.Exists(Root)) return folders;
        foreach (var file in Directory.EnumerateFiles(Root, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            // Notes for developers
            if (file.EndsWith(".md", StringComparison.Ordinal)) continue;
            var top = TopFolderOf(file);
            if (!folders.TryGetValue(top, out var files))
            {
                files = new(StringComparer.OrdinalIgnoreCase);
                folders.Add(top, files);
            }
            // If several files have the same name, the first one counts. Since the files are sorted, every computer chooses the same one.
            files.TryAdd(Path.GetFileNameWithoutExtension(file), file);
        }
        return folders;
    }

    /// <summary>Name of the top-level folder of a file; empty for a file that lies in none.</summary>
    static string TopFolderOf(string file)
    {
        var path = PathInRoot(file);
        var slash = path.IndexOf('/');
        return slash < 0 ? "" : path[..slash];
    }

    /// <summary>Path of a file or folder relative to the content folder, with slashes on every system.</summary>
    static string PathInRoot(string path) => Path.GetRelativePath(Root, path).Replace('\\', '/');

    /// <summary>Path of the file with that name in one of these top-level folders, including their subfolders; null if there is none.</summary>
    internal static string? Find(string name, params ReadOnlySpan<string> folders)
    {
        var plain = NameOf(name);
        foreach (var folder in folders)
            if (sFolders.TryGetValue(folder, out var files) && files.TryGetValue(plain, out var file)) return file;
        return null;
    }

    internal static bool Exists(string name) => sFolders.Values.Any(files => files.ContainsKey(NameOf(name)));

    /// <summary>
    /// Names of all files in these top-level folders, or in all top-level folders if none is given. Unless <paramref name="within"/> is empty, only files in a
    /// folder of that name or path count, and those in its subfolders.
    /// </summary>
    internal static IEnumerable<string> Names(string within, params string[] folders)
    {
        if (folders.Length == 0) folders = [.. sFolders.Keys];
        foreach (var folder in folders)
        {
            if (!sFolders.TryGetValue(folder, out var files)) continue;
            foreach (var (name, file) in files)
                if (within == "" || IsWithin(file, within)) yield return name;
        }
    }

    /// <summary>Whether a file lies in a folder of that name or path, or in one of its subfolders.</summary>
    static bool IsWithin(string file, string folder)
    {
        var fileFolder = $"/{PathInRoot(Path.GetDirectoryName(file)!)}/";
        return fileFolder.Contains($"/{folder.Trim('/')}/", StringComparison.OrdinalIgnoreCase);
    }

    internal static string NameOf(string path)
    {
        var name = path[(path.LastIndexOfAny(['/', '\\']) + 1)..];
        // "mm_bg[eject screen bg]" is the image "eject screen bg".
        var bracket = name.IndexOf('[');
        if (bracket >= 0 && name.EndsWith(']')) return name[(bracket + 1)..^1];
        var dot = name.LastIndexOf('.');
        if (dot <= 0) return name;
        var ending = name.AsSpan(dot + 1);
        // An extension has only letters, or signs such as "_" that lie between "Z" and "a". The ".2" of "v1.2" belongs to the name.
        bool isExtension = ending.Length > 0 && !ending.ContainsAnyExceptInRange('A', 'z');
        return isExtension ? name[..dot] : name;
    }
}
