namespace Client;

/// <summary>Provides the text of a config file.</summary>
public interface IConfigDataLoader
{
    string? dataAsJson { get; }
    void SetData(string json);
}
