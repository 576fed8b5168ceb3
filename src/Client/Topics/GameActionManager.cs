using Api;
using Client;
using Tarsel.Chat;
using Tarsel.Core;

namespace VelMora.Core;

/// <summary>Global callbacks by topic, through which screens and managers communicate without knowing each other. Some have no caller or no listener.</summary>
public static class GameActionManager
{
    public static class LeaderboardActions
    {
        public static Action? OnLeaderboardClosed;
        public static Action? OnLeaderboardLoaded;
    }

    public static class PlayerDataEvents
    {
        public static Action<int>? OnScoreUpdate;
    }

    /// <summary>Events of <see cref="GameTimerManager"/>.</summary>
    public static class TimerActions
    {
        public static Action<GameTimer>? OnTimerEnded;
        public static Action? OnTimeTick;
    }

    public static class GunSwitchActions
    {
        /// <summary>Called when the player has changed weapons, with true if they now hold the super weapon.</summary>
        public static Action<bool>? OnSelectSecondaryWeapon;
        public static Action? OnSwitchWeapon;
    }

    public static class MiniMapActions
    {
        /// <summary>Called with true when the player has opened the minimap, and with false when they have closed it.</summary>
        public static Action<bool>? OnMiniMapStats;
    }

    public static class NetworkStatusActions
    {
        public static Action? OnDisconnected;
        public static Action? OnReconnected;
        public static Action<bool>? OnServerStatusPing;
    }

    /// <summary>Changes in the player's list of friends, and in the status of a friend.</summary>
    public static class FriendActions
    {
        public delegate void OnlineStateChangedDel(string friendId, OnlineStatus status, long timeStamp, string statusMsg);

        public static Action<FriendState>? OnFriendStatusUpdated;
        public static Action<VLFriend>? OnFriendUpdated;
        public static Action<List<VLFriend>?>? OnFriendsUpdated;
        public static Action<VLFriend>? OnFriendAdded;

        /// <summary>Called with the id of the former friend, and with true if the local player has ended the friendship.</summary>
        public static Action<string, bool>? OnFriendRemoved;
        public static OnlineStateChangedDel? OnOnlineStateChanged;
    }

    /// <summary>Events of the chat, in the menus and in rooms.</summary>
    public static class ChatActions
    {
        /// <summary>Called when the player has sent a message. The channel is null for a message in a lobby.</summary>
        public static Action<IChatChannel?>? OnChatMessageSent;

        /// <summary>Called when the player has sent a message in a match, except in a classic room. The channel is always null.</summary>
        public static Action<IChatChannel?>? OnInGameChatMessageSent;

        /// <summary>Called when the connection to the chat service has been opened or lost.</summary>
        public static Action? OnChatConnectionChanged;
        public static Action<IReadOnlyCollection<IChatChannel>>? OnChatChannelsJoined;

        /// <summary>Called with the id of a channel and its new messages.</summary>
        public static Action<string, List<IChatMessage>>? OnChatMessagesReceived;

        /// <summary>Called when the server has refused a message, with the channel's id, the text, and true if the player has written too fast.</summary>
        public static Action<string, string, bool>? OnChatMessageRefused;
        public static Action<FriendMessageDetails>? OnFriendInviteDetailsReceived;
        public static Action<FriendMessageDetails>? OnFriendReferralAccepted;
    }

    /// <summary>Events about the player's session, account and links.</summary>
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

        /// <summary>
        /// Called with the response to a session request, the session's token, and true if the request could replace a session on another device.
        /// </summary>
        public static Action<VLAPIResponse<VLPlayerProfile>, string, bool>? OnSessionResponse;
        public static Action<VLRegisterResponse>? OnRegisteredPlayer;
        public static Action? OnSessionAuthenticateFailed;
        public static Action<VLPlayerGame>? OnPlayerGameFetched;
        public static Action<Dictionary<string, object?>>? OnDeeplinkInfoUpdated;
        public static Action? OnExitedGameLobby;

        /// <summary>Called with the player's id and name, with true if the profile is new, and with true if the player is a tester.</summary>
        public static Action<string, string, bool, bool>? OnPlayerLoggedIn;

        /// <summary>
        /// Called when another account takes over, before its data arrives and before <see cref="OnPlayerLoggedIn"/>. Listeners must forget the previous
        /// account.
        /// </summary>
        public static Action<VLPlayerProfile>? OnPlayerChanged;
        public static Action<VLDeeplinkData>? OnPokeReceived;
        public static Action<Dictionary<string, object?>>? OnPokeSent;
        public static Action? OnJoinedRoomViaDeeplink;

        /// <summary>Called with the data of a referral link, and with that of a pre-registration if there is any.</summary>
        public static Action<VLDeeplinkData, VLDeeplinkData?>? OnReferralLinkProcessed;
        public static Action<VLDeeplinkData>? OnFriendAcceptedReferral;
        public static Action<VLDeeplinkData>? OnReferralAccepted;
        public static Action<VLDeeplinkData>? OnCampaignDeeplinkProcessed;
        public static Action<Dictionary<string, string>>? OnConfigSyncDone;
    }

    public static class ApplicationActions
    {
        public static Action<bool>? OnApplicationPause;
    }

    /// <summary>Events about figures and the start of a match.</summary>
    public static class PlayerGameActions
    {
        public static Action<PlayerState>? OnPlayerStateChanged;
        public static Action? OnGameStartInit;
    }

    /// <summary>Events of screens: one has been shown, the player goes back from one, or the inbox must be refreshed.</summary>
    public static class UIActions
    {
        public delegate void ScreenDelegate(string screenId);

        /// <summary>Called shortly after a screen or list has been shown, so that its guided tour can begin.</summary>
        public static ScreenDelegate? OnReadyToShowTutorial;
        public static ScreenDelegate? OnBackKeyNavigation;
        public static Action? RefreshInboxMsg;
    }

    /// <summary>Events of the wardrobe.</summary>
    public static class CustomizationUIAction
    {
        /// <summary>Called with the rarity that the player has chosen, or with a species in the pet shop.</summary>
        public static Action<string>? OnRairtySearchBtnClick;

        /// <summary>Called with the rarity or species whose button is highlighted from now on; empty for all rarities.</summary>
        public static Action<string>? OnRartyChanged;

        /// <summary>Called with the id of an item when the ads that were watched to unlock it have expired.</summary>
        public static Action<string>? OnUnlockAdsTimerExpired;
    }

    /// <summary>Selection of the emote slot that a new emote replaces.</summary>
    public static class EmoteUIAction
    {
        /// <summary>Called with the index of the slot that the player has tapped.</summary>
        public static Action<int>? OnEmoteSelection;

        /// <summary>Called with the index of the slot that is selected now, so that the slots can show it.</summary>
        public static Action<int>? OnEmoteSelectionChange;
    }

    public static class PetShopUIAction
    {
        /// <summary>Opens a tab of the pet shop and shows an item there.</summary>
        public static Action<PetShopTab, string>? OnPetShopTabChange;

        /// <summary>Called when the player has changed or removed the equipped pet, or has sold pets.</summary>
        public static Action? OnPetChange;
    }

    /// <summary>Events of the shop for the player's own lobby.</summary>
    public static class CustomLobbyShopUIAction
    {
        /// <summary>
        /// Previews a piece of furniture at this position, with the player beside it. The callback receives true if the player keeps the furniture.
        /// </summary>
        public static Action<Vector3, Action<bool>>? OnEquip;

        /// <summary>
        /// Called with false when the preview of an item opens, and with true when it closes. Meanwhile, the voice chat and the menus' background are hidden.
        /// </summary>
        public static Action<bool>? ShowLobbyPreview;

        /// <summary>Closes the preview without keeping the furniture.</summary>
        public static Action? lobbyPreviewBackBtnCall;
    }

    /// <summary>Sort order of the lists of heroes and items.</summary>
    public static class FilterSearchAction
    {
        public static Action? OnFilterChange;
        public static Func<string>? GetCurrentFilter;

        /// <summary>Sets the sort orders that the player can choose, and selects the first one. An empty list keeps the present orders.</summary>
        public static Action<List<string>>? SetCurrentFilter;
        public static Func<string>? GetFilterFirstItemId;
    }

    /// <summary>Events and callbacks of the shooter tutorial.</summary>
    public static class OnBoardingAction
    {
        public static Action? NextOnboarding;
        public static Action? OnZombiDeath;
        public static Action? OnStartManualShooting;
        public static Action? OnHealthPower;
        public static Action? OnStopMoveJoystickPressing;
    }

    /// <summary>Callbacks with which other screens control the lobby tutorial.</summary>
    public static class LobbyOnBoardingAction
    {
        public static Action? ResumeOnboarding;

        /// <summary>Shows the tutorial's marker with this id if the value is true, or else hides it.</summary>
        public static Action<string, bool>? HideInteractablePoint;
    }

    /// <summary>Events of the season pass and its missions.</summary>
    public static class PumblePassUIAction
    {
        public static Action? OnGoldenPassRewardTap;
        public static Action? CheckForMissionNotification;
        public static Action<string>? ShowToastMessage;
        public static Func<bool>? HasMissionClaim;
        public static Action? UpdateBattlePassBtn;

        /// <summary>Called when the player has bought the golden pass.</summary>
        public static Action? UpdateBattlePassBtnOnPurchase;
        public static Action<int>? SnapToLevel;
        public static Action<int, int>? ItemClicked;
        public static Func<int>? GetItemClicked;
        public static Func<int>? GetItemTier;
    }

    public static class InventoryAction
    {
        public static Func<string>? GetCurrentItemId;
        public static Action<string>? OnUpdateSelection;
        public static Func<bool>? IsScrolling;
    }

    /// <summary>Events of the shop.</summary>
    public static class OfferScreenAction
    {
        /// <summary>Called when offers may have changed. The home screen and the shop then fetch them again.</summary>
        public static Action? RefreshOfferPack;

        /// <summary>Called when a hero's progression path has scrolled to a row. Nothing subscribes to this at present.</summary>
        public static Action? RefreshOffer;
        public static Action<ShopTab>? ShowTab;
        public static Action? CheckForNotification;
    }

    public static class ScreenFaderAction
    {
        /// <summary>Closes the curtain, runs the action behind it, and opens the curtain again.</summary>
        public static Action<Action>? FadeInOut;
    }

    /// <summary>Updates of the notification badges.</summary>
    public static class Notification
    {
        public static Action<Quorrels.UI.Screens.NotificationType>? NotificationUpdate;
    }

    /// <summary>Events of the list of heroes.</summary>
    public static class StarScreen
    {
        /// <summary>Sets the row to which the list scrolls.</summary>
        public static Action<int>? SetIndex;

        /// <summary>Called when the equipped hero, its skin or its level may have changed.</summary>
        public static Action? HeroUpgradeCallback;

        /// <summary>Scrolls the list of heroes back to where it was before it was last filled.</summary>
        public static Action? SnapToPrevious;
    }

    /// <summary>Events of the screen about a hero.</summary>
    public static class StarInfoScreen
    {
        public static Action? UpdateStar;
    }

    public static class MissionScreen
    {
        public static Action? MissionUpdted;
    }

    /// <summary>Events of a hero's progression path.</summary>
    public static class HeroProgression
    {
        public static Action? UpdatedHero;
    }

    /// <summary>Hits in the shooter tutorial.</summary>
    public static class BullteDamage
    {
        public static Action? OnDamage;
    }
}
