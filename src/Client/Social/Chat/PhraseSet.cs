namespace Client;

/// <summary>Phrases out of a file of their own, read when somebody first asks for them.</summary>
public abstract class PhraseSet<TSet> where TSet : PhraseSet<TSet>, IPhraseFile, new()
{
    static TSet? sInstance;

    public static TSet GetInstance() => sInstance ??= Read();

    /// <summary>For whoever asks from now on.</summary>
    public static void Reload() => sInstance = Read();

    static TSet Read() => ConfigFile.Read<TSet>(TSet.ResourceName);
}

public interface IPhraseFile
{
    static abstract string ResourceName { get; }
}
