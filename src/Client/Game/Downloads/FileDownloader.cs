namespace Client;

/// <summary>Downloads single files, mostly images, and caches them on this device.</summary>
public static class FileDownloader
{
    /// <summary>Receives whether the file could be read, its name, and its content.</summary>
    public delegate void Listener(bool success, string fileName, object? content);

    static readonly Dictionary<string, FileDownloaderJob> m_DownloadsInProgress = [];

    /// <summary>Called for every requested file, after the callbacks of the requests.</summary>
    public static Listener? OnFileDownloaded { get; set; }

    /// <summary>Downloads a file, or reads it if it is on this device. Requests for the same name share one download.</summary>
    /// <param name="delay">In seconds.</param>
    /// <param name="fileRoot">Folder in which the file is stored; the cache if empty.</param>
    public static void DownloadFile(string fileName, string fileURL, FileType fileType, Listener? callback, float delay = 0, string fileRoot = "")
    {
        if (!fileURL.StartsWith("http", StringComparison.Ordinal))
        {
            var packaged = GetObjectFromResources(fileURL, fileType);
            Answer(callback, success: packaged is not null, fileName, packaged);
            return;
        }
        if (m_DownloadsInProgress.TryGetValue(fileName, out var running))
        {
            running.AddCallback(callback);
            return;
        }
        var folder = fileRoot == "" ? Files.Cache : fileRoot;
        if (PathIn(folder, fileName) is not { } path)
        {
            Answer(callback, success: false, fileName, content: null);
            return;
        }
        var job = new FileDownloaderJob(fileName, fileURL, fileType, path, delay);
        m_DownloadsInProgress[fileName] = job;
        job.AddCallback(callback);
        job.StartDownload(() => End(fileName, job)).Forget();
    }

    /// <summary>Forgets a running download and its callbacks, so that the next request starts a new one.</summary>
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

    static void Answer(Listener? callback, bool success, string fileName, object? content)
    {
        callback?.Invoke(success, fileName, content);
        Announce(success, fileName, content);
    }

    internal static void Announce(bool success, string fileName, object? content) =>
        Safely.Call(() => OnFileDownloaded?.Invoke(success, fileName, content));

    /// <summary>Reads a file from the game's own folders, or content that came with the game.</summary>
    static object? GetObjectFromResources(string filePath, FileType fileType)
    {
        if (Path.IsPathRooted(filePath))
        {
            var local = PathIn(Files.Data, filePath) ?? PathIn(Files.Cache, filePath);
            return local is null ? null : FileDownloaderJob.Read(local, fileType);
        }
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
        // After RemoveDownloadForKey, a newer download may have taken the place of this one.
        if (m_DownloadsInProgress.GetValueOrDefault(fileName) == job)
            m_DownloadsInProgress.Remove(fileName);
    }

    /// <summary>Path of a file in the folder; null if the name leads out of the folder, which may happen since names come from servers.</summary>
    static string? PathIn(string folder, string name)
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
