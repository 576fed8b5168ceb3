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

    /// <summary>How many have come, and how many it takes.</summary>
    public static string PlayerCount => $"{Game.GameData.GetInGamePlayers()?.Count ?? 0}/{Game.GameData.State.GeneralSettings()?.minNeeded}";

    static bool ShouldMoveToGame() => Util.GetGameStatus() is { CurrentStatus: Statuses.IN_PROGRESS };
}
