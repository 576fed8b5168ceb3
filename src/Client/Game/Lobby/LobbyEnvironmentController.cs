using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Gets the waiting room of a map for the lobby: first what it needs, then the room.</summary>
public sealed class LobbyEnvironmentController : Component
{
    public async Task LoadLobby(IGameSessionManager sessionManager, GameMap map, bool isPublic, Action<bool> callback, bool forceDownload)
    {
        while (LobbyLoader.GetInstance() == null)
        {
            await Task.Yield();
            if (!this.IsAlive()) return;
        }
        LobbyLoader.GetInstance()!.LoadLobby(map, callback);
    }

    public Node? GetLobbyObject() => LobbyLoader.GetInstance()?.GetLobbyObject();
}
