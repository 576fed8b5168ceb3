using Api;
using Client;
using Tarsel.Chat;
using Tarsel.Core;

namespace VelMora.Core;

/// <summary>Callbacks by topic, through which screens and managers that don't know each other talk.</summary>
public static class GameActionManager
{
    /// <summary>The leaderboard opens and closes.</summary>
    public static class LeaderboardActions
    {
        public static Action? OnLeaderboardClosed;
        public static Action? OnLeaderboardLoaded;
    }

    /// <summary>Score and wallet of the player.</summary>
    public static class PlayerDataEvents
    {
        public static Action<int>? OnScoreUpdate;
    }

    /// <summary>The timers of offers, crates and missions.</summary>
    public static class TimerActions
    {
        public static Action<GameTimer>? OnTimerEnded;
        public static Action? OnTimeTick;
    }

    /// <summary>Changing between two weapons.</summary>
    public static class GunSwitchActions
    {
        public static Action<bool>? OnSelectSecondaryWeapon;
        public static Action? OnSwitchWeapon;
    }

    /// <summary>The small map in a match.</summary>
    public static class MiniMapActions
    {
        public static Action<bool>? OnMiniMapStats;
    }

    /// <summary>The line to the server.</summary>
    public static class NetworkStatusActions
    {
        public static Action? OnDisconnected;
        public static Action? OnReconnected;
        public static Action<bool>? OnServerStatusPing;
    }

    /// <summary>Friends come, go and change.</summary>
    public static class FriendActions
    {
        public delegate void OnlineStateChangedDel(string friendId, OnlineStatus status, long timeStamp, string statusMsg);

        public static Action<FriendState>? OnFriendStatusUpdated;
        public static Action<VLFriend>? OnFriendUpdated;
        public static Action<List<VLFriend>?>? OnFriendsUpdated;
        public static Action<VLFriend>? OnFriendAdded;
        public static Action<string, bool>? OnFriendRemoved;
        public static OnlineStateChangedDel? OnOnlineStateChanged;
    }

    /// <summary>What friends and strangers say outside the rooms.</summary>
    public static class ChatActions
    {
        /// <summary>Without a channel in a lobby.</summary>
        public static Action<IChatChannel?>? OnChatMessageSent;

        /// <summary>In a match, where there is no channel.</summary>
        public static Action<IChatChannel?>? OnInGameChatMessageSent;

        /// <summary>The line to the chat service is open, or broken.</summary>
        public static Action? OnChatLineChanged;
        public static Action<IReadOnlyCollection<IChatChannel>>? OnChatChannelsJoined;
        public static Action<string, List<IChatMessage>>? OnChatMessagesReceived;
        public static Action<string, string, bool>? OnChatMessageRefused;
        public static Action<FriendMessageDetails>? OnFriendInviteDetailsReceived;
        public static Action<FriendMessageDetails>? OnFriendReferralAccepted;
    }

    /// <summary>What the backend tells about the player.</summary>
    public static class SDKActions
    {
        public static Action<string>? OnSessionReceived;
        public static Action? OnPlayerUpdated;
        public static Action<string>? OnPlayerCountryUpdated;
        public static Action<string>? OnPlayerFlagUpdated;
        public static Action<bool>? OnSendFriendRequestResponse;
        public static Action<bool>? OnUpdateFriendRequest;
        public static Action? OnRequestUpdated;
        public static Action<string>? OnPushTokenReceived;
        public static Action<ErrorCode>? OnSessionValidated;
        public static Action? OnSessionRetryFailed;
        public static Action<VLAPIResponse<VLPlayerProfile>, string, bool>? OnSessionResponse;
        public static Action<VLRegisterResponse>? OnRegisteredPlayer;
        public static Action? OnSessionAuthenticateFailed;
        public static Action<VLPlayerGame>? OnPlayerGameFetched;
        public static Action<Dictionary<string, object?>>? OnDeeplinkInfoUpdated;
        public static Action? OnExitedGameLobby;
        public static Action<string, string, bool, bool>? OnPlayerLoggedIn;

        /// <summary>
        /// Another account plays from now on, and nothing of the one before may stay. Comes before his record and <see cref="OnPlayerLoggedIn"/>.
        /// </summary>
        public static Action<VLPlayerProfile>? OnPlayerChanged;
        public static Action<VLDeeplinkData>? OnPokeReceived;
        public static Action<Dictionary<string, object?>>? OnPokeSent;
        public static Action? OnJoinedRoomViaDeeplink;
        public static Action<VLDeeplinkData, VLDeeplinkData?>? OnReferralLinkProcessed;
        public static Action<VLDeeplinkData>? OnFriendAcceptedReferral;
        public static Action<VLDeeplinkData>? OnReferralAccepted;
        public static Action<VLDeeplinkData>? OnCampaignDeeplinkProcessed;
        public static Action<Dictionary<string, string>>? OnConfigSyncDone;
    }

    /// <summary>The program itself.</summary>
    public static class ApplicationActions
    {
        public static Action<bool>? OnApplicationPause;
    }

    /// <summary>What a player does in a match.</summary>
    public static class PlayerGameActions
    {
        public static Action<PlayerState>? OnPlayerStateChanged;
        public static Action? OnGameStartInit;
    }

    /// <summary>Screens as a whole.</summary>
    public static class UIActions
    {
        public delegate void ScreenDelegate(string screenId);

        public static ScreenDelegate? OnReadyToShowTutorial;
        public static ScreenDelegate? OnBackKeyNavigation;
        public static Action? RefreshInboxMsg;
    }

    /// <summary>The wardrobe.</summary>
    public static class CustomizationUIAction
    {
        public static Action<string>? OnRairtySearchBtnClick;
        public static Action<string>? OnRartyChanged;
        public static Action<string>? OnUnlockAdsTimerExpired;
    }

    /// <summary>Choosing emotes.</summary>
    public static class EmoteUIAction
    {
        public static Action<int>? OnEmoteSelection;
        public static Action<int>? OnEmoteSelectionChange;
    }

    /// <summary>Pets and their pods.</summary>
    public static class PetShopUIAction
    {
        /// <summary>Leads to a tab of the shop, and to a thing there.</summary>
        public static Action<PetShopTab, string>? OnPetShopTabChange;

        /// <summary>The player has another pet at his side, or one less in his house.</summary>
        public static Action? OnPetChange;
    }

    /// <summary>Furniture for the own lobby.</summary>
    public static class CustomLobbyShopUIAction
    {
        /// <summary>Shows the player at that place of his room; the callback hears whether he keeps what stands there.</summary>
        public static Action<Vector3, Action<bool>>? OnEquip;
        public static Action<bool>? ShowLobbyPreview;

        /// <summary>The player wants out without keeping it.</summary>
        public static Action? lobbyPreviewBackBtnCall;
    }

    /// <summary>Filters of long lists.</summary>
    public static class FilterSearchAction
    {
        public static Action? OnFilterChange;
        public static Func<string>? GetCurrentFilter;
        public static Action<List<string>>? SetCurrentFilter;
        public static Func<string>? GetFilterFirstItemId;
    }

    /// <summary>The steps of the first match.</summary>
    public static class OnBoardingAction
    {
        public static Action? NextOnboarding;
        public static Action? OnZombiDeath;
        public static Action? OnStartManualShooting;
        public static Action? OnHealthPower;
        public static Action? OnStopMoveJoystickPressing;
    }

    /// <summary>The steps of the first lobby.</summary>
    public static class LobbyOnBoardingAction
    {
        public static Action? ResumeOnboarding;
        public static Action<string, bool>? HideInteractablePoint;
    }

    /// <summary>The season pass.</summary>
    public static class PumblePassUIAction
    {
        public static Action? OnGoldenPassRewardTap;
        public static Action? CheckForMissionNotification;
        public static Action<string>? ShowToastMessage;
        public static Func<bool>? HasMissionClaim;
        public static Action? UpdateBattlePassBtn;
        public static Action? UpdateBattlePassBtnOnPurchase;
        public static Action<int>? SnapToLevel;
        public static Action<int, int>? ItemClicked;
        public static Func<int>? GetItemClicked;
        public static Func<int>? GetItemTier;
    }

    /// <summary>The inventory.</summary>
    public static class InventoryAction
    {
        public static Func<string>? GetCurrentItemId;
        public static Action<string>? OnUpdateSelection;
        public static Func<bool>? IsScrolling;
    }

    /// <summary>The shop.</summary>
    public static class OfferScreenAction
    {
        public static Action? RefreshOfferPack;
        public static Action? RefreshOffer;
        public static Action<ShopTab>? ShowTab;
        public static Action? CheckForNotification;
    }

    /// <summary>The curtain between two screens.</summary>
    public static class ScreenFaderAction
    {
        public static Action<Action>? FadeInOut;
    }

    /// <summary>Red dots.</summary>
    public static class Notification
    {
        public static Action<Quorrels.UI.Screens.NotificationType>? NotificationUpdate;
    }

    /// <summary>The list of heroes.</summary>
    public static class StarScreen
    {
        public static Action<int>? SetIndex;
        public static Action? HeroUpgradeCallback;
        public static Action? SnapToPrevious;
    }

    /// <summary>One hero.</summary>
    public static class StarInfoScreen
    {
        public static Action? UpdateStar;
    }

    /// <summary>Missions.</summary>
    public static class MissionScreen
    {
        public static Action? MissionUpdted;
    }

    /// <summary>The road of a hero.</summary>
    public static class HeroProgression
    {
        public static Action? UpdatedHero;
    }

    /// <summary>Hits of a match.</summary>
    public static class BullteDamage
    {
        public static Action? OnDamage;
    }
}
