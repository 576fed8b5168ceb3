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

    /// <summary>On each server somebody is another player, and none of them must overwrite the other.</summary>
    internal static string OpenPlayer(string data, string? server) =>
        server is null ? data : OpenData(Path.Combine(data, "on-" + Uri.EscapeDataString(Client.ServerAddress.Parse(server).Host)));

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
            throw new StartException($"The game can't write to {folder}; choose another folder with --data DIR.", error);
        }
    }
}
