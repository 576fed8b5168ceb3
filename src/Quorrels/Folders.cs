using Client;
using Engine;
using Server;

namespace Quorrels;

/// <summary>Finds the folders of the content and of the data.</summary>
static class Folders
{
    /// <summary>Finds the content beside the program or, during development, in a folder above it.</summary>
    internal static string FindContent()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "content", "layers.json"))) return Path.Combine(folder.FullName, "content");
        throw new StartException("The folder \"content\" is missing beside the game; unpack the game again.");
    }

    /// <summary>
    /// Opens the data folder for the player's account on the current server. Accounts are separate on each server, so each one has a folder of its
    /// own. Servers are recognised by their certificates, since an address may change. On the player's own server, the main data folder is used,
    /// which already contains an account there.
    /// </summary>
    internal static string OpenPlayer(string data)
    {
        var host = ServerAddress.Current.Host;
        var folder = Path.Combine(data, "on-" + Uri.EscapeDataString(host));
        if (Directory.Exists(folder)) return OpenData(folder);
        var fingerprint = ServerContact.FetchFingerprint().GetAwaiter().GetResult()
            ?? throw new StartException($"Nobody answers at {host}. Does the server run there, and does its firewall let you in?");
        // Older versions created a new account for each address. If there are several for this server, the one that was changed last is used.
        var sameServer = Directory.GetDirectories(data, "on-*").Where(other => ServerTrust.KnownIn(other).ContainsValue(fingerprint));
        var olderFolder = sameServer.MaxBy(Directory.GetLastWriteTimeUtc);
        if (olderFolder is not null) Directory.Move(olderFolder, folder);
        bool isOwnServer = olderFolder is null && IsOwn(Path.Combine(data, "server"), fingerprint);
        // Creates the folder if the player has never been on this server.
        var playerData = OpenData(isOwnServer ? data : folder);
        ServerTrust.Remember(playerData, host, fingerprint);
        return playerData;
    }

    /// <summary>Device id of the game whose data is in this folder; empty if the game was never played there, or if the id can't be read.</summary>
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

    static bool IsOwn(string serverFolder, string fingerprint)
    {
        // Without this folder, the player has never run a server here.
        if (!Directory.Exists(serverFolder)) return false;
        using var certificate = ServerCertificate.LoadOrCreate(serverFolder);
        return ServerTrust.FingerprintOf(certificate) == fingerprint;
    }

    /// <summary>Creates the data folder if it is missing, checks that the game can write to it, and returns its full path.</summary>
    /// <param name="asked">Path of the folder; null for the usual one.</param>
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
            // Without a slash at the end, so that a later start finds the running game by the same name.
            return Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw StartException.In(folder, error, $"The game can't write to {folder}; choose another folder with --data DIR.");
        }
    }
}
