namespace Client;

/// <summary>Base class for a set of phrases, read from its file on first use.</summary>
public abstract class PhraseSet<TSet> where TSet : PhraseSet<TSet>, IPhraseFile, new()
{
    static TSet? sInstance;

    public static TSet GetInstance() => sInstance ??= Read();

    /// <summary>Reads the file again, for later calls of <see cref="GetInstance"/>.</summary>
    public static void Reload() => sInstance = Read();

    static TSet Read() => ConfigFile.Read<TSet>(TSet.ResourceName);
}

public interface IPhraseFile
{
    static abstract string ResourceName { get; }
}
