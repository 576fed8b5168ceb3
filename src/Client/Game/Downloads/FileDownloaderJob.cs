namespace Client;

/// <summary>Reads a file from this device, or else downloads it. Then calls each listener once.</summary>
sealed class FileDownloaderJob(string m_FileName, string m_FileURL, FileType m_FileType, string path, float m_Delay)
{
    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(100);

    readonly List<FileDownloader.Listener> callbackList = [];

    public void AddCallback(FileDownloader.Listener? listener)
    {
        if (listener is not null && !callbackList.Contains(listener))
            callbackList.Add(listener);
    }

    public void RemoveCallback(FileDownloader.Listener listener) => callbackList.Remove(listener);
    public void ClearCallbacks() => callbackList.Clear();

    /// <param name="onDownloadComplete">Called before the listeners, since these may request the file again.</param>
    public async Task StartDownload(Action onDownloadComplete)
    {
        if (m_Delay > 0)
            await Clock.Delay(m_Delay);
        var content = Read(path, m_FileType) ?? await Fetch();
        onDownloadComplete();
        Publish(content);
    }

    /// <summary>Reads a file as a texture, a sound or a text. For a video, returns the path. Null if the file is missing or can't be read.</summary>
    public static object? Read(string path, FileType fileType)
    {
        try
        {
            if (!File.Exists(path)) return null;
            return fileType switch
            {
                FileType.Image => FileDownloader.GetTextureFromBytes(File.ReadAllBytes(path)),
                FileType.Audio => Sound.Read(File.ReadAllBytes(path)),
                FileType.Text => File.ReadAllText(path),
                _ => path,
            };
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    async Task<object?> Fetch()
    {
        using var timeout = new CancellationTokenSource(sTimeout);
        return await Web.Download(m_FileURL, path, timeout.Token) ? Read(path, m_FileType) : null;
    }

    void Publish(object? content)
    {
        foreach (var listener in callbackList.ToArray())
            Safely.Call(() => listener(content is not null, m_FileName, content));
        FileDownloader.Announce(success: content is not null, m_FileName, content);
    }
}
