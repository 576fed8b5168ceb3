namespace Client;

/// <summary>Provides a config text that is set by the caller instead of read from a file.</summary>
public sealed class DummyConfigDataLoader(string json) : IConfigDataLoader
{
    public string? dataAsJson { get; private set; } = json;

    public void SetData(string json) => dataAsJson = json;
}
