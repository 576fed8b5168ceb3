namespace VelMora.Core;

/// <summary>A configuration file that the server may replace by a newer copy.</summary>
public interface IConfigData
{
    string FileName { get; }

    /// <summary>By this name the server knows the file.</summary>
    string RootKey { get; }
    void Load();
    void Refresh() => Load();
}
