using System.Collections;

namespace Client;

/// <summary>Starts the game: initialises storage and managers, then loads the main menu.</summary>
public sealed class FirstScene : Component
{
    [Scene] string next = "";

    protected override void OnCreated()
    {
        // Loads the settings from the current data folder. Comes first, since everything else may read them.
        LocalStorage.InitializeProvider();
        GameEventManager.Init();
        PreRegistrationManager.Init();
        AssetBundleManager.Init();
    }

    protected override void OnFirstFrame() => Run(Begin());

    IEnumerator Begin()
    {
        yield return ServerAddress.Ready;
        Scenes.Load(next);
    }
}
