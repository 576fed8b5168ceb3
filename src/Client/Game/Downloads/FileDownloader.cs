namespace Client;

/// <summary>Fetches single files, pictures above all, and keeps them on this device.</summary>
public static class FileDownloader
{
    /// <summary>Gets the success, the file's name and what it holds.</summary>
    public delegate void Listener(bool success, string fileName, object? content);

    static readonly Dictionary<string, FileDownloaderJob> m_DownloadsInProgress = [];

    /// <summary>Hears every answer after whoever asked.</summary>
    public static Listener? OnFileDownloaded { get; set; }

    /// <summary>Requests for the same name share one download. What lies here already is answered before this returns.</summary>
    public static void DownloadFile(string fileName, string fileURL, FileType fileType, Listener? callback, float delay = 0, string fileRoot = "")
    {
        if (!fileURL.StartsWith("http", StringComparison.Ordinal))
        {
            var packaged = GetObjectFromResources(fileURL, fileType);
            Answer(callback, packaged is not null, fileName, packaged);
            return;
        }
        if (m_DownloadsInProgress.TryGetValue(fileName, out var running))
        {
            running.AddCallback(callback);
            return;
        }
        if (PlaceIn(fileRoot == "" ? Files.Cache : fileRoot, fileName) is not { } path)
        {
            Answer(callback, false, fileName, null);
            return;
        }
        var job = m_DownloadsInProgress[fileName] = new FileDownloaderJob(fileName, fileURL, fileType, path, delay);
        job.AddCallback(callback);
        job.StartDownload(() => End(fileName, job)).Forget();
    }

    /// <summary>Whoever asks for it again starts anew; what is on its way comes unheard.</summary>
    public static void RemoveDownloadForKey(string downloadKey)
    {
        RemoveCallbackForKey(downloadKey);
        m_DownloadsInProgress.Remove(downloadKey);
    }

    public static void RemoveCallbackForKey(string downloadKey) => m_DownloadsInProgress.GetValueOrDefault(downloadKey)?.ClearCallbacks();
    public static void RemoveCallbackForKey(string downloadKey, Listener callback) =>
        m_DownloadsInProgress.GetValueOrDefault(downloadKey)?.RemoveCallback(callback);

    public static Texture? GetTextureFromBytes(byte[]? data) => data is { Length: > 0 } ? Texture.Read(data) : null;
    public static string GetFileURL(string path) => new Uri(Path.GetFullPath(path)).AbsoluteUri;

    internal static void Answer(Listener? callback, bool success, string fileName, object? content)
    {
        callback?.Invoke(success, fileName, content);
        Safely.Call(() => OnFileDownloaded?.Invoke(success, fileName, content));
    }

    /// <summary>A file in the game's own folders, else what came with the game.</summary>
    static object? GetObjectFromResources(string filePath, FileType fileType)
    {
        if (Path.IsPathRooted(filePath))
            return (PlaceIn(Files.Data, filePath) ?? PlaceIn(Files.Cache, filePath)) is { } local ? FileDownloaderJob.Read(local, fileType) : null;
        var name = Util.StripExtensions(filePath);
        return fileType switch
        {
            FileType.Image => Content.Get<Sprite>(name),
            FileType.Audio => Content.Get<Sound>(name),
            FileType.Text => Content.Text(name),
            _ => null,
        };
    }

    static void End(string fileName, FileDownloaderJob job)
    {
        if (m_DownloadsInProgress.GetValueOrDefault(fileName) == job)
            m_DownloadsInProgress.Remove(fileName);
    }

    /// <summary>Names come from servers: null for one that leads out of the folder.</summary>
    static string? PlaceIn(string folder, string name)
    {
        try
        {
            return Util.PathInside(folder, name);
        }
        catch (ArgumentException)
        {
            return null;
        }
    }
}
