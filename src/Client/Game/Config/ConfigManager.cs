namespace Client;

/// <summary>Base class for a configuration file with one shared instance, which loads the file on first use.</summary>
public abstract class ConfigManager<T> where T : ConfigManager<T>, new()
{
    static T? sInstance;

    public static T Instance
    {
        get
        {
            if (sInstance is null)
            {
                sInstance = new T();
                sInstance.Load();
            }
            return sInstance;
        }
    }

    public abstract string FileName { get; }

    /// <summary>Name of the member that holds all data of the file.</summary>
    public abstract string RootKey { get; }

    public abstract void Load();

    public virtual void Refresh() => Load();
}
