namespace Client;

/// <summary>A text that somebody hands in, in place of a file.</summary>
public sealed class DummyConfigDataLoader(string json) : IConfigDataLoader
{
    public string? dataAsJson { get; private set; } = json;

    public void SetData(string json) => dataAsJson = json;
}
