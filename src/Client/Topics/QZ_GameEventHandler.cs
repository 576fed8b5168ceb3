using Client;
using Conditions;
using Protocol.Rooms;

namespace QZ_Utility;

/// <summary>Events of general interest, about matches, avatars, voice chat and friends.</summary>
public sealed class QZ_GameEventHandler
{
    static QZ_GameEventHandler? mInstance;

    public Action<DeadReason>? OnPlayerDead;
    public Action? OnPlayerAvatarChanged;
    public Action<BaseDataTracker>? OnTrackedDataUpdated;
    public Action<bool>? OnCustomizeStoreOpened;
    public Action<bool>? OnMiniMapOpened;
    public Action? OnVoiceChatJoined;
    public Action? OnVoiceChatLeft;
    public Action<bool>? OnEjectScreenClosed;

    /// <summary>Called with the sender's id for each friend request that was accepted with the button for all of them.</summary>
    public Action<string>? OnAllFriendRequestAccepted;
    public Action? OnInboxOpened;
    public Action? OnMissionPopClosed;

    /// <summary>Called with the id of a player to whom a friend request was sent from their profile.</summary>
    public Action<string>? OnSendOfFriendRequest;
    public Action? OnFriendsScreenOpened;
    public Action? OnFriendRequestDeclined;
    /// <summary>Called with true when a player has joined the lobby. Players who leave it aren't reported.</summary>
    public Action<bool, Player>? OnPlayerJoinedOrLeftLobby;
    public Action<string>? OnCountryChangedByPlayer;
    public Action<string>? OnPlayerUserNameUpdated;

    /// <summary>Called when the player has spent (true) or received (false) a currency, with its id and the amount.</summary>
    public Action<bool, string, int>? OnPlayerStoreItemsUpdated;

    /// <summary>Sets the amount that the display of a currency shows until the wallet changes.</summary>
    public Action<string, int>? OnPlayerStoreItemCustomUpdate;

    /// <summary>Called when a player's profile closes while the list of friends to invite is open.</summary>
    public Action? OnPlayerProfileFriendInviteCallback;

    /// <summary>Called with an event that has just started or, after the end of one, with all current events.</summary>
    public Action<List<GameEventEntryDetail>>? OnTimerEndForGameEvent;
    public Action? OnCompleteOfChecklistForEventAccess;

    /// <summary>Shows the colours with this index in the shared background. Unused.</summary>
    public Action<int>? OnChangeBGColor;
    public Action? OnChangeColorBasedOnAvatar;
    public Action<Dictionary<string, object>>? OnMatchStarted;
    public Action<Tarsel.Analytics.MatchStatus, Dictionary<string, object>>? OnMatchEnded;
    public Action? ShowMissionHUD;
    public Action? OnPlayerTrophyUpdated;
    public Action<SubState>? OnGameStateChanged;
    public Action<ObjectValue>? OnServerMissionStatUpdated;

    public static QZ_GameEventHandler Instance() => mInstance ??= new QZ_GameEventHandler();

    public void TriggerOnPlayerDeadEvent(DeadReason deadReason) => OnPlayerDead?.Invoke(deadReason);
    public void TriggerOnGameStateChanged(SubState gameState) => OnGameStateChanged?.Invoke(gameState);
    public void TriggerOnPlayerAvatarChangedEvent() => OnPlayerAvatarChanged?.Invoke();
    public void TriggerOnEjectScreenClosed(bool isMainPlayerEjected) => OnEjectScreenClosed?.Invoke(isMainPlayerEjected);
    public void TriggerOnCustomizeStoreOpenedEvent(bool isOpen) => OnCustomizeStoreOpened?.Invoke(isOpen);
    public void TriggerOnMiniMapOpened(bool isOpen) => OnMiniMapOpened?.Invoke(isOpen);
    public void TriggerOnVoiceChatJoined() => OnVoiceChatJoined?.Invoke();
    public void TriggerOnVoiceChatLeft() => OnVoiceChatLeft?.Invoke();
    public void TriggerOnAllFriendRequestAccepted(string acceptedId) => OnAllFriendRequestAccepted?.Invoke(acceptedId);
}
