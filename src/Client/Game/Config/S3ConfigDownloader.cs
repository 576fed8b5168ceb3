namespace Client;

/// <summary>Downloads configuration files from the content host, which needs no account.</summary>
public sealed class S3ConfigDownloader
{
    /// <summary>Receives whether the file was replaced, its name, and its current text.</summary>
    public delegate void FetchedFile(bool changed, string fileName, string? content);

    const string kDirectory = "jsons";

    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(120);
    static S3ConfigDownloader? sInstance;

    public static S3ConfigDownloader Instance => sInstance ??= new S3ConfigDownloader();

    static Dictionary<string, string> MainConfigs => new()
    {
        [GameSettingsJSONFields.RootKey] = GameSettingsManager.ConfigDetails.AddressOnContentHost("config/zor_gamesettings_prod_v3.json"),
    };

    public Task SyncMainConfigs(FetchedFile? callback, Action<bool>? onSyncDone) => SyncGameConfigs(kDirectory, MainConfigs, callback, onSyncDone);

    /// <param name="versionDictionary">URLs of the files by name.</param>
    /// <param name="onSyncDone">Gets false if there are no files or the time has run out; otherwise true, even if downloads have failed.</param>
    public async Task SyncGameConfigs(
        string directoryRootPath, IReadOnlyDictionary<string, string> versionDictionary, FetchedFile? callback, Action<bool>? onSyncDone)
    {
        using var timeout = new CancellationTokenSource(sTimeout);
        var downloads = versionDictionary.Select(
            file => Fetch(file.Key, file.Value, Path.Combine(directoryRootPath, file.Key), callback, timeout.Token));
        await Task.WhenAll(downloads);
        Safely.Call(onSyncDone, versionDictionary.Count > 0 && !timeout.IsCancellationRequested);
    }

    static async Task Fetch(string name, string address, string path, FetchedFile? callback, CancellationToken stop)
    {
        var fetched = Util.PathInside(Files.Data, path + "_temp");
        var changed = false;
        if (await Web.Download(address, fetched, stop))
        {
            var content = await File.ReadAllTextAsync(fetched, stop);
            var problem = VLConfigService.SaveDataSyncToFile(content, path);
            changed = problem is null;
        }
        File.Delete(fetched);
        if (changed && name == GameSettingsJSONFields.RootKey)
            GameSettingsManager.Reload();
        Safely.Call(() => callback?.Invoke(changed, name, Util.ReadConfigFromFileOrResource(path)));
    }
}
