/*
 * Compares each configuration file on the device with the server's entry for it by hash, and
 * fetches only those that differ. SyncGameConfigs asks for the server's list once, then starts one
 * Sync for each file whose name and version are both listed. Sync fetches, has Store write the
 * file, runs the matching entry of Reloads and only then calls back. Whatever fails on the way,
 * the callback still gets the local text to go on with.
 */
using Api;
using Grpc.Core;
using Protocol;

namespace Client;

/// <summary>Keeps the configuration files on this device the same as the server's.</summary>
public sealed class VLConfigService(ChannelBase channel) : GRPCClientBase
{
    /// <summary>What one file's synchronisation brought: whether it changed, its name, and the text to use.</summary>
    public delegate void SyncedFile(bool changed, string fileName, VLAPIResponse<string> response);

    const string kDirectory = "jsons";
    const string kAnalytics = "analytics";

    /// <summary>The files of the platform, with the version of each that this game understands.</summary>
    public static readonly IReadOnlyDictionary<string, string> DataVersionMapping = new Dictionary<string, string>
    {
        ["gameelements"] = "1.0",
        ["store"] = "1.0",
        ["gamesettings"] = "1.02",
        [kAnalytics] = "1.0",
        ["zor_ads"] = "1.0",
        ["crates"] = "1.0",
    };

    /// <summary>Who reads a file again after it changed.</summary>
    public static readonly Dictionary<string, Action> Reloads = new()
    {
        ["gameelements"] = GameElementManager.Reload,
        [StoreItemJSONFields.RootKey] = () => Client.Store.GetInstance().Reload(),
        ["gamesettings"] = GameSettingsManager.Reload,
    };

    readonly Config.ConfigClient mService = new(channel);

    public Task<bool> SyncPlatformConfigs(string playerId, SyncedFile? callback) => SyncGameConfigs(playerId, kDirectory, DataVersionMapping, callback);

    /// <summary>True if the server knows at least one of the files.</summary>
    public async Task<bool> SyncGameConfigs(string playerId, string directory, IReadOnlyDictionary<string, string> versions, SyncedFile? callback)
    {
        // A failed status call without a list counts as an empty one, so every file is reported as
        // unavailable and the result is false.
        var entries = (await GetStatus(playerId)).Response ?? [];
        var known = new List<Task>();
        foreach (var (name, label) in versions)
        {
            // Analytics ignores the given directory: it lies in zor/jsons/analytics, while store
            // lies in jsons/store when the platform's files are synchronised.
            var path = Path.Combine(name == kAnalytics ? Path.Combine("zor", kDirectory) : directory, name);
            // Name and version must both match. If the server lists gamesettings only as 1.01
            // while 1.02 is asked for, the local text is used and nothing is fetched.
            if (entries.Find(entry => entry.Name == name && entry.Label == label) is { } entry)
                known.Add(Sync(playerId, entry, path, callback));
            else
                callback?.Invoke(false, name, new VLAPIResponse<string>(ErrorCode.UnknownError, "No such config available", Util.ReadConfigFromFileOrResource(path)));
        }
        await Task.WhenAll(known);
        // Counts files that the server listed, not files that changed: it is also true if each
        // fetch failed.
        return known.Count > 0;
    }

    public Task<VLAPIResponse<List<ConfigEntry>>> GetStatus(string playerId) =>
        Send(mService.GetStatusAsync, new GetStatusRequest { PlayerId = playerId }, reply => reply.Entries.ToList());

    public Task<VLAPIResponse<string>> FetchConfig(string playerId, string name, string label) =>
        Send(mService.FetchConfigAsync, new FetchConfigRequest { PlayerId = playerId, Name = name, Label = label }, reply => reply.Config);

    async Task Sync(string playerId, ConfigEntry entry, string path, SyncedFile? callback)
    {
        var local = Util.ReadConfigFromFileOrResource(path);
        if (ConfigHash.Of(local) == entry.Hash)
        {
            callback?.Invoke(false, entry.Name, new VLAPIResponse<string>(ErrorCode.Success, "", local));
            return;
        }
        var fetched = await FetchConfig(playerId, entry.Name, entry.Label);
        var problem = Store(path, fetched);
        // Reloading comes after storing, so that the new file is in place by then, and before the
        // callback, so that its receiver finds the reload done.
        if (problem is null && Reloads.TryGetValue(entry.Name, out var reload))
            reload();
        callback?.Invoke(problem is null, entry.Name, problem is null ? fetched : new VLAPIResponse<string>(ErrorCode.UnknownError, problem, local));
    }

    /// <summary>Only a whole file that can be read replaces the one before; answers what went wrong.</summary>
    static string? Store(string path, VLAPIResponse<string> fetched)
    {
        // Text that can't be read as a JSON object is turned away here, before the file on disk is
        // touched.
        if (!fetched.IsSuccess || Json.ReadObject(fetched.Response) is null)
            return "Fetched config is empty";
        try
        {
            var file = Util.PathInside(Files.Data, path);
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            // The text goes to a second file first, which then takes the place of the old one. If
            // writing breaks off halfway, the old file is still whole.
            File.WriteAllText(file + ".new", fetched.Response);
            File.Move(file + ".new", file, overwrite: true);
            return null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Write($"{path} could not be saved: {error.Message}");
            return "Failed to save to file";
        }
    }
}
