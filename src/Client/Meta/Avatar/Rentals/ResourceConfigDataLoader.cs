namespace Client;

/// <summary>Provides a config file: the latest copy from the server, or the one that came with the game.</summary>
public readonly struct ResourceConfigDataLoader(string fileName) : IConfigDataLoader
{
    public string? dataAsJson => Util.ReadConfigFromFileOrResource(fileName);

    /// <summary>Does nothing, since the text always comes from the file.</summary>
    public void SetData(string json)
    {
    }
}
