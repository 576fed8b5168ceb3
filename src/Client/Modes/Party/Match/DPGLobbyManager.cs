using Protocol.Rooms;
using QZ.Game;

namespace Client;

/// <summary>Leads everybody out of the lobby of a party when it begins.</summary>
public sealed class DPGLobbyManager : Component
{
    [Field] GameLobbyManager mLobby = null!;

    static GameManager Game => GameManager.GetInstance();

    protected override void OnFrame()
    {
        if (Game.Map == GameMap.DEVIL_PLAYGROUND && ShouldMoveToGame()) mLobby.LoadScene(GameMap.DEVIL_PLAYGROUND);
    }

    static bool ShouldMoveToGame() => PartyRoom.IsRunning;
}
