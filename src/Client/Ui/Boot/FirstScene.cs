using System.Collections;

namespace Client;

/// <summary>Begins the game: what lasts is made, then the main menu's scene comes in behind the boot picture.</summary>
public sealed class FirstScene : Component
{
    [Scene] string next = "";

    // Before anything else asks for a setting: another data folder is another player.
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
        yield return ServerAddress.Known;
        Scenes.Load(next);
    }
}
