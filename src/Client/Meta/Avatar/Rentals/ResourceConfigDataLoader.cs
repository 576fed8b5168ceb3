namespace Client;

/// <summary>The newest copy of a file of the game's content.</summary>
public readonly struct ResourceConfigDataLoader(string fileName) : IConfigDataLoader
{
    public string? dataAsJson => Util.ReadConfigFromFileOrResource(fileName);

    /// <summary>Only the server changes the file.</summary>
    public void SetData(string json)
    {
    }
}
