using System.Collections;

namespace Client;

/// <summary>Starts the game: initialises storage and managers, then loads the main menu.</summary>
public sealed class FirstScene : Component
{
    [Scene] string next = "";

    // Comes before anything else reads a setting, since each data folder has its own.
    protected override void OnCreated()
    {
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
