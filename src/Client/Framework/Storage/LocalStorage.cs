/*
 * Creates and initializes a JSONLocalStorage on first access to Instance; calling
 * InitializeProvider again replaces it with a new one that reads the file afresh.
 */
using Tarsel.LocalStore.Providers;

namespace Tarsel;

/// <summary>Gives access to the local store.</summary>
public static class LocalStorage
{
    static ILocalStorage? _Instance;

    public static ILocalStorage Instance
    {
        get
        {
            if (_Instance == null) InitializeProvider();
            return _Instance!;
        }
    }

    public static void InitializeProvider()
    {
        _Instance = new JSONLocalStorage();
        _Instance.Initialize();
    }
}
