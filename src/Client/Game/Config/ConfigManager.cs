namespace Client;

/// <summary>Base of whoever holds a configuration file: there is one of each kind, and it reads its file when it is first asked for.</summary>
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

    /// <summary>The member of the file that holds everything.</summary>
    public abstract string RootKey { get; }

    public abstract void Load();

    public virtual void Refresh() => Load();
}
