namespace VelMora.Core;

/// <summary>A configuration file. For some of these files, the game downloads newer copies from the server.</summary>
public interface IConfigData
{
    string FileName { get; }

    /// <summary>Name of the file without its folder.</summary>
    string RootKey { get; }
    void Load();
    void Refresh() => Load();
}
