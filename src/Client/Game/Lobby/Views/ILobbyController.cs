using Client;

namespace QZ.Game;

/// <summary>Provides the views of a lobby with the player's role, the lobby's state, sounds and tool tips.</summary>
public interface ILobbyController
{
    LobbyViewState GetLobbyViewState(GameData? gameData);
    LobbyRole GetLobbyRole(GameData? gameData);
    RoomDetailViewArgs GetRoomDetailViewArgs(GameData? gameData);
    GameAudioController? LobbyAudioController { get; }
    void ShowToolTip(string text, Vector2 worldPos, float yShift);
    void HideToolTip();
    string GetQuorrelMode(int index);
    int GetModeIndex(string modeName);
    string GetModeVsType(int index);
}
