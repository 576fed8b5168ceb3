/// <summary>Folders of the repository that contain the game's content.</summary>
static class GameFolders
{
    public static string Content { get; } = FindContent();
    /// <summary>
    /// Static initialisers run in textual order, so this must stay below Content; above it,
    /// Path.Combine would get null and throw.
    /// </summary>
    public static string Maps { get; } = Path.Combine(Content, "maps");

    static string FindContent()
    {
        // Climbs from the folder of the built tests to the nearest folder that holds the solution
        // file.
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (File.Exists(Path.Combine(folder.FullName, "Quorrels.slnx"))) return Path.Combine(folder.FullName, "content");
        throw new DirectoryNotFoundException($"No repository above {AppContext.BaseDirectory}");
    }
}
