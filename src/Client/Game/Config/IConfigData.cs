namespace VelMora.Core;

/// <summary>A configuration file that may be replaced with a newer copy from the server.</summary>
public interface IConfigData
{
    string FileName { get; }

    /// <summary>Name of the file without its folder.</summary>
    string RootKey { get; }
    void Load();
    void Refresh() => Load();
}
