/*
 * Gets a file by name from the app's own content, from the disk or from the web, and hands it to
 * listeners. DownloadFile answers at once if it can; otherwise it enters the name in
 * m_DownloadsInProgress and starts Download, and later requests for that name only add their
 * listener. Download takes the entry out again when the content is there or has failed, then calls
 * whoever is still listed.
 */
namespace Client;

/// <summary>Fetches single files, pictures above all, and keeps them on this device.</summary>
public static class FileDownloader
{
    /// <summary>Gets the success, the file's name and what it holds.</summary>
    public delegate void Listener(bool success, string fileName, object? content);

    static readonly TimeSpan sPatience = TimeSpan.FromSeconds(100);
    static readonly Dictionary<string, List<Listener>> m_DownloadsInProgress = [];

    /// <summary>Requests for the same name share one download. What lies here already is answered before this returns.</summary>
    public static void DownloadFile(string fileName, string fileURL, FileType fileType, Listener? callback, float delay = 0, string fileRoot = "")
    {
        // Addresses that don't start with "http" name built-in content, which counts as a success
        // only for images.
        if (!fileURL.StartsWith("http", StringComparison.Ordinal))
        {
            callback?.Invoke(Content.Get<Sprite>(fileURL) is { } picture && fileType == FileType.Image, fileName, Content.Get<Sprite>(fileURL));
            return;
        }
        var path = Util.PathInside(fileRoot == "" ? Files.Cache : fileRoot, fileName);
        // A delay skips this shortcut, so even a kept file is then answered only after the wait.
        if (delay == 0 && Read(path, fileType) is { } kept)
        {
            callback?.Invoke(true, fileName, kept);
            return;
        }
        if (m_DownloadsInProgress.TryGetValue(fileName, out var listeners))
        {
            if (callback is not null && !listeners.Contains(callback))
                listeners.Add(callback);
            return;
        }
        // The entry must exist before Download starts, since Download removes it and relies on
        // finding a list.
        m_DownloadsInProgress[fileName] = callback is null ? [] : [callback];
        Download(fileName, fileURL, fileType, path, delay).Forget();
    }

    /// <summary>
    /// Only the listeners go. The download runs on and still leaves its file on the disk.
    /// </summary>
    public static void RemoveCallbackForKey(string downloadKey) => m_DownloadsInProgress.GetValueOrDefault(downloadKey)?.Clear();
    public static void RemoveCallbackForKey(string downloadKey, Listener callback) => m_DownloadsInProgress.GetValueOrDefault(downloadKey)?.Remove(callback);

    static async Task Download(string fileName, string fileURL, FileType fileType, string path, float delay)
    {
        if (delay > 0)
            await Clock.Delay(delay);
        // Made after the delay, so that the 100 seconds cover the transfer alone.
        using var patience = new CancellationTokenSource(sPatience);
        var content = File.Exists(path) || await Web.Download(fileURL, path, patience.Token) ? Read(path, fileType) : null;
        // Removed before the listeners are called, so that one who asks for the same name again
        // starts afresh and doesn't change the list during the loop.
        m_DownloadsInProgress.Remove(fileName, out var listeners);
        foreach (var listener in listeners!)
            listener(content is not null, fileName, content);
    }

    /// <summary>A file that cannot be read is forgotten, so that the next request fetches it again.</summary>
    static object? Read(string path, FileType fileType)
    {
        if (!File.Exists(path))
            return null;
        // Types without a case of their own yield the path, not the content.
        object? content = fileType switch
        {
            FileType.Image => Texture.Read(File.ReadAllBytes(path)),
            FileType.Audio => Sound.Read(File.ReadAllBytes(path)),
            FileType.Text => File.ReadAllText(path),
            _ => path,
        };
        if (content is null)
            File.Delete(path);
        return content;
    }
}
