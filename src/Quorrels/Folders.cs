using Client;
using Engine;
using Server;

namespace Quorrels;

/// <summary>Where this start finds its content and keeps its data.</summary>
static class Folders
{
    /// <summary>Beside the program, or further up while developing.</summary>
    internal static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "content", "layers.json"))) return Path.Combine(folder.FullName, "content");
        throw new StartException("The folder \"content\" is missing beside the game; unpack the game again.");
    }

    /// <summary>
    /// On each server somebody is another player, and none of them must overwrite the other. A server is known by its certificate,
    /// since at home its address changes; whoever serves his friends himself has an account there already.
    /// </summary>
    internal static string OpenPlayer(string data)
    {
        var host = ServerAddress.Current.Host;
        var folder = Path.Combine(data, "on-" + Uri.EscapeDataString(host));
        if (Directory.Exists(folder)) return OpenData(folder);
        var shown = ServerContact.Meet().GetAwaiter().GetResult()
            ?? throw new StartException($"Nobody answers at {host}. Does the server run there, and does its firewall let you in?");
        // Older games began anew at each address: of several players he goes on as the last one.
        var known = Directory.GetDirectories(data, "on-*").Where(other => ServerTrust.KnownIn(other).ContainsValue(shown));
        if (known.MaxBy(Directory.GetLastWriteTimeUtc) is { } before) Directory.Move(before, folder);
        else if (IsOwn(Path.Combine(data, "server"), shown)) folder = data;
        ServerTrust.Remember(OpenData(folder), host, shown);
        return folder;
    }

    /// <summary>The device id of the game that keeps its data there; empty if none has played or this user may not read it.</summary>
    internal static string DeviceIn(string data)
    {
        try
        {
            return Device.IdIn(data);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    static bool IsOwn(string server, string shown)
    {
        if (!Directory.Exists(server)) return false;
        using var certificate = ServerCertificate.LoadOrCreate(server);
        return ServerTrust.FingerprintOf(certificate) == shown;
    }

    internal static string OpenData(string? asked)
    {
        var folder = asked ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
            "quorrels");
        try
        {
            Directory.CreateDirectory(folder);
            var probe = Path.Combine(folder, ".write");
            File.WriteAllText(probe, "");
            File.Delete(probe);
            return Path.GetFullPath(folder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw StartException.In(folder, error, $"The game can't write to {folder}; choose another folder with --data DIR.");
        }
    }
}
