namespace Client;

/// <summary>Where a configuration comes from.</summary>
public interface IConfigDataLoader
{
    string? dataAsJson { get; }
    void SetData(string json);
}
