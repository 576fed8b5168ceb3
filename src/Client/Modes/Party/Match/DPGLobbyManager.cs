using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Loads the match scene from the lobby when a Pool Party match begins.</summary>
public sealed class DPGLobbyManager : Component
{
    [Field] GameLobbyManager mLobby = null!;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame()
    {
        // LoadScene is called every frame until the new scene is there, but ignores all calls after the first.
        if (Game.Map == GameMap.DEVIL_PLAYGROUND && ShouldMoveToGame()) mLobby.LoadScene(GameMap.DEVIL_PLAYGROUND);
    }

    static bool ShouldMoveToGame() => PartyRoom.IsRunning;
}
