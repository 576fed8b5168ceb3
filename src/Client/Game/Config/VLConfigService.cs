using Api;
using Grpc.Core;
using Protocol;
using Tarsel.Analytics;

namespace Client;

/// <summary>Keeps the configuration files on this device in sync with the server.</summary>
public sealed class VLConfigService(ChannelBase channel) : GRPCClientBase, IVLConfigService
{
    /// <summary>Receives whether the file was replaced, its name, and a response with its current text, even after an error.</summary>
    public delegate void SyncedFile(bool changed, string fileName, VLAPIResponse<string> response);

    const string kDirectory = "jsons";
    const string kCatalogue = GameElementJsonFields.RootKey, kStore = StoreItemJSONFields.RootKey, kSettings = GameSettingsJSONFields.RootKey;
    const string kAnalytics = "analytics", kAds = "zor_ads";

    /// <summary>The platform's configuration files, with the version of each that this build understands.</summary>
    public static readonly IReadOnlyDictionary<string, string> DataVersionMapping = new Dictionary<string, string>
    {
        [kCatalogue] = "1.0",
        [kStore] = "1.0",
        [kSettings] = "1.02",
        [kAnalytics] = "1.0",
        [kAds] = "1.0",
        ["crates"] = "1.0",
    };

    readonly Config.ConfigClient mService = new(channel);

    public Task<bool> SyncPlatformConfigs(string playerId, SyncedFile? callback) => SyncData(playerId, kDirectory, DataVersionMapping, callback);

    public Task<bool> SyncGameConfigs(string playerId, string directory, IReadOnlyDictionary<string, string> versions, SyncedFile? callback) =>
        SyncData(playerId, directory == "" ? kDirectory : directory, versions, callback);

    /// <summary>Downloads the files whose content differs from the server's. Returns false if the server has none of them or can't be asked.</summary>
    /// <param name="versions">Version of each file that this build understands, by name.</param>
    /// <param name="callback">Called for each file, also for unchanged and missing ones.</param>
    async Task<bool> SyncData(string playerId, string directory, IReadOnlyDictionary<string, string> versions, SyncedFile? callback)
    {
        var entries = (await GetStatus(playerId)).Response ?? [];
        var updates = new List<Task>();
        foreach (var (name, label) in versions)
        {
            // Only the analytics file lies in a folder of its own, that of this app.
            var folder = name == kAnalytics ? Path.Combine(AnalyticsConstants.AppProductCode, kDirectory) : directory;
            var path = Path.Combine(folder, name);
            if (entries.Find(entry => entry.Name == name && entry.Label == label) is { } entry)
            {
                var copy = ValidateDataHash(entry.Hash, path);
                updates.Add(OnHashValidated(playerId, entry, path, copy, callback));
            }
            else
            {
                var text = Util.ReadConfigFromFileOrResource(path);
                Report(callback, changed: false, name, new VLAPIResponse<string>(ErrorCode.UnknownError, "No such config available", text));
            }
        }
        await Task.WhenAll(updates);
        return updates.Count > 0;
    }

    public Task<VLAPIResponse<List<ConfigEntry>>> GetStatus(string playerId) =>
        Send(mService.GetStatusAsync, new GetStatusRequest { PlayerId = playerId }, reply => reply.Entries.ToList());

    public Task<VLAPIResponse<string>> FetchConfig(string playerId, string name, string label) =>
        Send(mService.FetchConfigAsync, new FetchConfigRequest { PlayerId = playerId, Name = name, Label = label }, reply => reply.Config);

    /// <summary>Replaces a configuration file, unless the content is invalid or of another kind. Returns an error message, or null after a success.</summary>
    public static string? SaveDataSyncToFile(string? content, string path)
    {
        if (Json.ReadObject(content) is not { } fetched)
            return string.IsNullOrEmpty(content) ? "Fetched config is empty" : "Failed to deserialize";
        // The first key of the file that came with the game tells its kind. The new content must have that key, too.
        var rootKey = Json.ReadObject(Util.ReadTextFromResource(path))?.Keys.FirstOrDefault();
        if (rootKey is not null && !fetched.ContainsKey(rootKey))
            return "Failed to deserialize";
        try
        {
            var file = Util.PathInside(Files.Data, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file + ".new", content);
            File.Move(file + ".new", file, overwrite: true);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Write($"{path} could not be saved: {error.Message}");
            return "Failed to save to file";
        }
    }

    /// <summary>Whether the copy on this device has the server's hash, and the text of that copy.</summary>
    static (bool IsUpToDate, VLAPIResponse<string> Local) ValidateDataHash(string serverHash, string path)
    {
        var text = Util.ReadConfigFromFileOrResource(path);
        if (ConfigHash.Of(text) is { } hash)
            return (hash == serverHash, new VLAPIResponse<string>(ErrorCode.Success, message: "", text));
        var problem = string.IsNullOrEmpty(text) ? "File is empty" : "Failed to deserialize";
        return (false, new VLAPIResponse<string>(ErrorCode.UnknownError, problem, text));
    }

    async Task OnHashValidated(string playerId, ConfigEntry entry, string path, (bool IsUpToDate, VLAPIResponse<string> Local) copy, SyncedFile? callback)
    {
        if (copy.IsUpToDate)
        {
            Report(callback, changed: false, entry.Name, copy.Local);
            return;
        }
        var fetched = await FetchConfig(playerId, entry.Name, entry.Label);
        // Without content nothing is saved, so a failed download is reported like an empty file.
        var content = fetched.IsSuccess ? fetched.Response : null;
        var problem = SaveDataSyncToFile(content, path);
        if (problem is not null)
        {
            Report(callback, changed: false, entry.Name, new VLAPIResponse<string>(ErrorCode.UnknownError, problem, copy.Local.Response));
            return;
        }
        Safely.Call(ReloadOf(entry.Name));
        Report(callback, changed: true, entry.Name, fetched);
    }

    static Action? ReloadOf(string name) => name switch
    {
        kCatalogue => GameElementManager.Reload,
        kSettings => GameSettingsManager.Reload,
        kStore => () => Store.GetInstance().Reload(),
        kAnalytics => AnalyticsSettingsManager.Reload,
        kAds => () => AdSettingsManager.GetInstance().Refresh(),
        _ => null,
    };

    /// <summary>Passes the result for a file to the callback. An exception in the callback is logged, so that the other files are still processed.</summary>
    static void Report(SyncedFile? callback, bool changed, string name, VLAPIResponse<string> response) =>
        Safely.Call(() => callback?.Invoke(changed, name, response));
}
