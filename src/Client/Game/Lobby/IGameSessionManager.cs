using Client;
using Protocol.Rooms;

namespace QZ.Game;

/// <summary>The lobby as seen by its views, its spawner and its settings.</summary>
public interface IGameSessionManager
{
    string MainPlayerId { get; }
    bool IsSquadLobby { get; }
    GeneralSettings? PlayerSetGameSettingValues { get; }
    GeneralSettings? DefaultGameSettingValues { get; }
    string GameEventId { get; }
    IGameLevelDataManager GetLevelDataManager();
    SubState GetCurrentGameState();
    Client.GameData? GetGameData();
    void SetMode(GameMode mode);
    void SetMap(GameMap map);
    void SetPrivacy(bool isPublic);
    void SetSettingType(bool isDefault);
    void SetRoomLock(bool isLocked);
    void SetGameEventId(string eventId);
    GameObjectData GetGameObjectData();
    void ClearGameObjectDataPlayers();
    void AddPlayerToGameObjectData(string playerId, AcsLobbyPlayerController player);
    void StartGame(bool isPublic);
    void ExitLobby();
    void ResetLobbySetting();
    void SaveLobbySetting();
    void SwitchToEvent(string eventId);
    void SavePlayerAvatar();
    void JoinAsPlayer();

    /// <summary>Stores for analytics who was invited from this lobby, by id. True for those who were added as a friend after the invitation.</summary>
    void ProcessFriendRequestDict(Dictionary<string, bool> friends);

    OnLobbyPlayerJoinedDel? OnPlayerJoined { get; set; }
    OnLobbyPlayerLeftDel? OnPlayerLeft { get; set; }
    OnLobbyStateUpdatedDel? OnGameStatusUpdated { get; set; }
    OnLobbyStateUpdatedDel? OnGameSettingsUpdated { get; set; }
    OnLatencyUpdatedDel? OnLatencyUpdated { get; set; }
    OnLobbyStateUpdatedDel? OnSpectatorCountUpdated { get; set; }

    /// <summary>Called when the room has refused a request, usually for lack of seats.</summary>
    OnLobbyStateUpdatedDel? OnExtraPlayer { get; set; }

    OnDisconnectedDel? OnDisconnected { get; set; }
    OnLobbyStateUpdatedDel? OnPlayerAvatarUpdated { get; set; }
    OnAnimationChangedDel? OnAnimationChanged { get; set; }
    OnLobbyStateUpdatedDel? OnFullStateRefresh { get; set; }
    OnLobbyStateUpdatedDel? OnSettingChanged { get; set; }
    OnChatMsgReceivedDel? OnChatMsgReceived { get; set; }
    void RefreshLobby();

    /// <summary>Connects the joysticks to the player's own figure. Called again whenever the figure is replaced.</summary>
    void TakeMainPlayer();
}
