using Protocol.Rooms;

namespace Client;

/// <summary>Gets the waiting room of a map for the lobby: first what it needs, then the room.</summary>
public sealed class LobbyEnvironmentController : Component
{
    /// <summary>A loading picture that is gone sooner is only a flicker.</summary>
    const float kLeastLoading = 0.5f;

    public async Task LoadLobby(GameMap map, bool isPublic, Action<bool> callback, bool forceDownload)
    {
        while (LobbyLoader.GetInstance() == null && this.IsAlive()) await Task.Yield();
        LobbyLoader.GetInstance()?.ShowLoading(true);
        await Clock.Delay(kLeastLoading, Gone);
        if (forceDownload) GameMapDownloader.LoadMap(map, Switch);
        else Switch(true);

        void Switch(bool isThere)
        {
            if (!this.IsAlive()) return;
            if (isThere) LobbyLoader.GetInstance()?.LoadLobby(map, callback);
            else callback(false);
        }
    }

    public Node? GetLobbyObject() => LobbyLoader.GetInstance()?.GetLobbyObject();
}
