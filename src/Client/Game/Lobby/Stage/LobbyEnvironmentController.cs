using Protocol.Rooms;

namespace Client;

/// <summary>Downloads what a map needs, then loads its lobby.</summary>
public sealed class LobbyEnvironmentController : Component
{
    /// <summary>Seconds for which the loading screen stays at least, so that it doesn't flicker.</summary>
    const float kMinLoadingTime = 0.5f;

    /// <param name="isPublic">Ignored.</param>
    /// <param name="callback">Called with true once the lobby has loaded, or with false if that has failed.</param>
    /// <param name="forceDownload">True to download the map first.</param>
    public async Task LoadLobby(GameMap map, bool isPublic, Action<bool> callback, bool forceDownload)
    {
        while (LobbyLoader.GetInstance() == null && this.IsAlive()) await Task.Yield();
        LobbyLoader.GetInstance()?.ShowLoading(true);
        await Clock.Delay(kMinLoadingTime, Gone);
        if (forceDownload) GameMapDownloader.LoadMap(map, Switch);
        else Switch(isThere: true);

        void Switch(bool isThere)
        {
            if (!this.IsAlive()) return;
            if (isThere) LobbyLoader.GetInstance()?.LoadLobby(map, callback);
            else callback(false);
        }
    }

    public Node? GetLobbyObject() => LobbyLoader.GetInstance()?.GetLobbyObject();
}
