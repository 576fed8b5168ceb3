using System.Collections;
using System.Globalization;
using Protocol.Rooms;
using QZ.UI;
using QZ.UI.Chat;
using QZ_MiniTasks;
using QZ_UIScreens;
using Tarsel.Analytics;
using Tarsel.Core;

namespace Client;

/// <summary>Opens the common popups, each with the data it needs.</summary>
public sealed class QZPopUpManager : MonoBehaviourSingletonPersistentOnAwake<QZPopUpManager>
{
    const float kFadeDelay = 0.3f, kPassFxDelay = 0.5f, kPassFxTime = 4.5f, kNotificationCheckInterval = 1;

    [Field] QZFadingPopup? m_FadingPopup;
    [Field] Node? m_PassFx;
    [Field] QZEmojiHandler? m_emojiMiniView;
    [Field] InAppNotificationPopUp? m_chatInAppNotificationPopUp;
    [Field] InAppNotificationPopUp? m_friendInAppNotificationPopUp;
    [Field] UpgradeNotificationPopup? m_UpgradeHeroNotification;
    readonly FetchedView m_downloadableBgAlertView = new("downloadable_alert");
    Node? mCurrentActivePopup;
    Routine? passFx;

    public static IPurchaseUIController PurchaseUIController { get; } = new PurchaseUIController();

    /// <summary>True while the popup for received items is open over the results of a match.</summary>
    public static bool IsPurchaseOverResults =>
        UIManager.Instance.IsOpen(ScreenId.StorePurchaseSuccessPopUpId) && UIManager.Instance.IsOpen(ScreenId.GameEndStatsScreenId);

    /// <summary>Called with true when a notification banner has closed, or the banner about a hero has opened or closed. At present, nothing listens.</summary>
    public Action<bool>? OnNotificationEnableDisable;

    protected override void OnEnabled()
    {
        Schedule(ShowQueuedNotifications, after: kNotificationCheckInterval, every: kNotificationCheckInterval);
        QZ_GameEventHandler.Instance().OnFriendsScreenOpened += OnFriendsScreenOpened;
        QZ_GameEventHandler.Instance().OnInboxOpened += OnInboxOpened;
    }

    protected override void OnDisabled()
    {
        Unschedule(ShowQueuedNotifications);
        QZ_GameEventHandler.Instance().OnFriendsScreenOpened -= OnFriendsScreenOpened;
        QZ_GameEventHandler.Instance().OnInboxOpened -= OnInboxOpened;
    }

    void OnFriendsScreenOpened() => HideInAppNotification();
    void OnInboxOpened() => HideInAppNotification(hideFriendNotif: false);

    /// <summary>Shows the next notification that had to wait, if a banner can be shown now.</summary>
    static void ShowQueuedNotifications() => InAppNotificationHandler.Instance.CheckForQuequedNotifications(InAppNotificationUIType.eNone);

    /// <summary>Opens the emote wheel, or closes it if it is open. The wardrobe closes, too.</summary>
    public void ShowEmoteWheel()
    {
        if (m_emojiMiniView == null) return;
        bool wasOpen = m_emojiMiniView is { Node.Active: true, isEmoteWheelOpen: true };
        HideCurrentActivePopUp();
        if (wasOpen) return;
        Present(m_emojiMiniView.Node);
        m_emojiMiniView.OnButtonTapped();
    }

    public void HideEmoteWheel()
    {
        if (m_emojiMiniView != null && mCurrentActivePopup == m_emojiMiniView.Node) HideCurrentActivePopUp(hideStore: false);
    }

    public void ShowInAppNotificationPopUp(InAppNotificationDetail details)
    {
        QZ_SoundManager.Instance.PlayBeside(AudioClipHandler.RequestFriend);
        HideInAppNotification(hideFriendNotif: false, hideChatNotifi: false, hideUpgradeNotifi: true);
        var banner = details.NotificationUIType == InAppNotificationUIType.eChat ? m_chatInAppNotificationPopUp : m_friendInAppNotificationPopUp;
        banner?.ShowNotification(details);
    }

    public void HideInAppNotification(bool hideFriendNotif = true, bool hideChatNotifi = true, bool hideUpgradeNotifi = true)
    {
        if (hideChatNotifi) m_chatInAppNotificationPopUp?.CloseNotification();
        if (hideFriendNotif) m_friendInAppNotificationPopUp?.CloseNotification();
        if (hideUpgradeNotifi && m_UpgradeHeroNotification is { Node.Active: true }) m_UpgradeHeroNotification.CloseNotification();
    }

    /// <summary>True while a chat or friend banner is shown.</summary>
    public bool IsBannerShown => m_chatInAppNotificationPopUp is { Node.Active: true } || m_friendInAppNotificationPopUp is { Node.Active: true };

    /// <summary>True while no chat or friend banner is shown. The name says the opposite.</summary>
    public bool IsInGameNotificationActive() => !IsBannerShown;

    public void ShowUpgradeNotification(IPlayerHero hero)
    {
        QZ_SoundManager.Instance.PlayBeside(AudioClipHandler.RequestUpgrade);
        HideInAppNotification();
        m_UpgradeHeroNotification?.ShowNotification(hero);
    }

    public void ShowReferFriendView() => ReferFriendView.Open(showStore: false);

    public void ShowDownloadableBGView(AlertViewArgs alertViewArgs) => m_downloadableBgAlertView.Fetch(Node, view =>
    {
        if (view.GetBelow<GenericDownloadableBgAlertView>(includeInactive: true) is not { } alert) return;
        Present(alert.Node);
        alert.Show(alertViewArgs);
    });

    public void ShowCharacterAlert(AlertViewArgs alertViewArgs) => GenericCharacterAlertView.Open(alertViewArgs);

    public void ShowSettingUIPopUp() => Push(ScreenId.SettingScreen);

    /// <summary>Opens the settings during a match. The match isn't paused.</summary>
    public void ShowSettingsInMatch()
    {
        HideEmoteWheel();
        ShowSettingUIPopUp();
        QZGameAnalyticsDataHandler.LogUIButtonTapEvents("setting_button", "In Game Screen",
            QZGameAnalyticsDataHandler.GetCurrentMatchJoinType(), QZGameAnalyticsDataHandler.GetCurrentMatchMode());
    }

    public void ShowMapSelectionpPopUp(GameMode mode) => QZMapSelectionPopUp.Open(mode);

    public void ShowDefaultAlertDialog(string message, Action? onCloseBtnClicked = null, Action? onClickOfPosBtn = null, string? posBtnText = null,
        Action? onClickOfNegBtn = null, string? negBtnText = null, bool allowCloseOnBtnTap = true, bool showCloseBtn = false,
        string? uniqueId = null, bool canCloseViaBackButton = true) => ShowDefaultAlertDialog(new DefaultAlertInfo
        {
            message = message,
            onCloseBtnClicked = onCloseBtnClicked,
            onClickOfPosBtn = onClickOfPosBtn,
            posBtnText = posBtnText,
            onClickOfNegBtn = onClickOfNegBtn,
            negBtnText = negBtnText,
            allowCloseOnBtnTap = allowCloseOnBtnTap,
            uniqueIdForScreen = uniqueId,
            showCloseBtn = showCloseBtn,
            canCloseViaBackButton = canCloseViaBackButton,
        });

    /// <summary>Shows an alert whose only button, OK, closes it.</summary>
    public void ShowNotice(string message) => ShowDefaultAlertDialog(message, onClickOfPosBtn: DefaultAlertInfo.JustClose, posBtnText: QZ_UI_Screen_Strings.OK);

    /// <summary>Shows an alert with a cheerful icon, for something that went well. By default its only button, OK, closes it.</summary>
    public void ShowGoodNews(string message, Action? onClickOfPosBtn = null, string? posBtnText = null) => ShowDefaultAlertDialog(new DefaultAlertInfo
    {
        message = message,
        onClickOfPosBtn = onClickOfPosBtn ?? DefaultAlertInfo.JustClose,
        posBtnText = posBtnText ?? QZ_UI_Screen_Strings.OK,
        iconSprite = Content.Get<Sprite>("alert_update"),
    });

    public void ShowDefaultAlertDialog(DefaultAlertInfo info) => QZ_DefaultAlertDialog.Open(info);

    /// <summary>
    /// Tells the player why they can't stay in the room, with a button that leads home. Shows nothing while received items are shown over the results.
    /// </summary>
    public void ShowDefaultAlertWithBackToGameOptionScreen(string message, bool bAllowCloseOnBtnTap = true)
    {
        if (UIManager.Instance.IsOpen(ScreenId.EventLoadingScreenId)) UIManager.Instance.CloseScreenById(ScreenId.EventLoadingScreenId.name);
        if (IsPurchaseOverResults) return;
        HideCurrentActivePopUp();
        ShowDefaultAlertDialog(message, onClickOfPosBtn: LeaveMatch, posBtnText: QZ_UI_Screen_Strings.EXIT, allowCloseOnBtnTap: bAllowCloseOnBtnTap);
    }

    /// <summary>Opens the popup that tries to rejoin the match, in place of an alert that may be open.</summary>
    public void ShowDefaultAlertWithReconnectingScreen(RejoinInfo rejoinInfo)
    {
        bool isAlertOnTop = UIManager.Instance.GetTopScreen()?.id == ScreenId.DefaultAlertDialogId;
        if (isAlertOnTop) UIManager.Instance.CloseScreen(ScreenId.DefaultAlertDialogId, playAnimation: false);
        RejoinPopUp.Open(rejoinInfo);
    }

    public void ShowKickOutPopUp()
    {
        HideCurrentActivePopUp();
        ShowDefaultAlertDialog(QZ_UI_Screen_Strings.KICKED_OUT_FROM_GAME, onClickOfPosBtn: LeaveMatch,
            posBtnText: QZ_UI_Screen_Strings.EXIT, canCloseViaBackButton: false);
    }

    /// <summary>Opens the rules of a mode. They are stored by the short id of the mode, or by its name if it has none.</summary>
    public void ShowTutorialScreen(GameMode mode, string screenName = "")
    {
        QZ_TutorialScreen.Open(QZ_UtilityClass.GetOwnGameId(mode) ?? mode.ToString());
        GameAnalyticsEventTracker.Instance.LogUIButtonTapEvents("how_to_play", screenName);
    }

    public void ShowPlayerInfoPopup(FriendInfo playerData, IPlayerProfileInfo info, Action? onRemoveBtnTapped) =>
        PlayerInfoPopUp.Open(playerData, info, onRemoveBtnTapped);

    public void ShowPlayerProfileInfoScreen(IPlayerProfileInfo info, Actor? actor = null)
    {
        HideFriendInvitePopup(anim: false);
        HideChatScreen(anim: false);
        QZPlayerProfileScreen.Open(info, actor);
    }

    public void HidePlayerProfileScreen() => UIManager.Instance.CloseScreen(ScreenId.PlayerProfileScreenId);

    public void ShowFriendInvitePopup(VLDeeplinkData? deeplinkData, bool canInviteFriends = true, SlideDirection slideDirection = SlideDirection.RightToLeft,
        Action<Dictionary<string, bool>>? getFriendRequestMap = null) =>
        InviteFriendView.Open(deeplinkData, canInviteFriends, slideDirection, getFriendRequestMap);

    public void HideFriendInvitePopup(bool anim = true) => UIManager.Instance.CloseScreen(ScreenId.FriendInviteViewId, anim);

    public void ShowChatScreen(VLDeeplinkData? deeplinkData, ChatScreenTab tab = ChatScreenTab.Global, string? friendId = null) =>
        ChatScreenView.Open(deeplinkData, tab, friendId);

    public void HideChatPopup() => UIManager.Instance.CloseScreen(ScreenId.ChatScreenViewId);

    /// <summary>Closes the chat of the menus and that of a room.</summary>
    public void HideChatScreen(bool anim = true)
    {
        UIManager.Instance.CloseScreen(ScreenId.ChatScreenViewId, anim);
        if (UIManager.Instance.GetScreen(ScreenId.InGameChatScreenId) is ChatScreen { Node.IsActive: true } chat) chat.Hide(anim);
    }

    public void ShowFlagSelectionView() => Push(ScreenId.FlagSelectorPopupId);

    public void ShowRoomInvitePopup(string roomCode, string region) => QZInvitePopup.Open(roomCode, region);

    /// <param name="eventLoc">Not used: analytics always report the tap as one in the "Login Screen".</param>
    public void ShowCustomizeStore(string? eventLoc = null, string? propKeyForGameOption = null, string? propKeyForGameMode = null,
        Action? onBackButtonTapped = null, VLDeeplinkData? deeplinkData = null, bool hideCurrentScreen = false) =>
        ShowWardrobe(ScreenId.CustomizationScreenId, propKeyForGameOption, propKeyForGameMode, onBackButtonTapped, deeplinkData, hideCurrentScreen);

    /// <param name="eventLoc">Not used, as in <see cref="ShowCustomizeStore"/>.</param>
    public void ShowInventory(string? eventLoc = null, string? propKeyForGameOption = null, string? propKeyForGameMode = null,
        Action? onBackButtonTapped = null, VLDeeplinkData? deeplinkData = null, bool hideCurrentScreen = false) =>
        ShowWardrobe(ScreenId.InventoryShopId, propKeyForGameOption, propKeyForGameMode, onBackButtonTapped, deeplinkData, hideCurrentScreen);

    public void HideCustomizeStore() => UIManager.Instance.CloseScreen(ScreenId.CustomizationScreenId);

    /// <summary>Updates the items in the wardrobe, for example because another player in the lobby has taken a colour.</summary>
    public void UpdateCustomizeStoreParts()
    {
        UIManager.Instance.GetScreen<WardrobeScreen>(ScreenId.CustomizationScreenId)?.UpdateAvailableParts();
        UIManager.Instance.GetScreen<WardrobeScreen>(ScreenId.InventoryShopId)?.UpdateAvailableParts();
    }

    /// <summary>Opens the shop where it sells gold and gems, whatever the tab type. If the shop is already open, only scrolls there.</summary>
    public void ShowStorePopup(string tabType, string? baseScreen = null) => OfferShopScreen.Open(ShopStreet.kResource, baseScreen: baseScreen ?? "");

    public void ShowEarlyAccessPopup(EventPopupSetting eventPopupSetting) => EventEarlyAccessPopup.Open(eventPopupSetting);

    public void ShowRewardUnlockedPopup(string unlockedItemId, string unlockConditon) =>
        RewardUnlockedPopup.Open(unlockedItemId, unlockConditon);

    /// <param name="quantity">Amount of gold or gems. The wallet has it already; the currency display adds it when the animation ends.</param>
    public void ShowStorePurchaseSuccessPopup(string message, string itemType, string btnText,
        Vector3 endPoint, Action onSuccessBtnPressed, bool shouldAnimate = true, int quantity = 0) =>
        StorePurchaseSuccessDialog.Open(message, itemType, btnText, endPoint, onSuccessBtnPressed, shouldAnimate, quantity);

    /// <summary>Opens an offer if one is due. Does nothing unless the home screen is open.</summary>
    public static async Task ShowOfferPopup()
    {
        if (!UIManager.Instance.IsOpen(ScreenId.HomeScreenId)) return;
        var openOffer = await OfferPopupManager.WhenDue();
        openOffer?.Invoke();
    }

    /// <summary>The season pass as it was last fetched.</summary>
    public BattlePass? BattlePass => GameManager.GetInstance().BattlePassManager.Current;

    public void ShowFreeGoldAlertPopup(AlertInfo info) => FreeGoldAlertPopUp.Open(info);

    public void HideFreeGoldAlertPopup() => UIManager.Instance.GetScreen<FreeGoldAlertPopUp>(ScreenId.FreeGoldAlertPopUpId)?.CloseAlertDialog();

    public void ShowCalenderPopup() => Push(ScreenId.DailyLoginUIId);

    public void ShowSpinPopup() => Push(ScreenId.LuckySpinnerPopUpId);

    public void ShowPlayerReport(string playerId, string displayName) => PlayerReportView.Open(playerId, displayName);

    public void HidePetStore() => UIManager.Instance.CloseScreen(ScreenId.PetShopScreenId, playAnimation: false);

    public bool IsChatPopupOpen() => UIManager.Instance.IsOpen(ScreenId.ChatScreenViewId);

    public void ShowFadingPopup(string message, float duration, Action? onFadeDone = null) =>
        m_FadingPopup?.InitPopup(message, duration, onFadeDone, kFadeDelay);

    /// <summary>
    /// Remembers the view that is shown above all screens, so that <see cref="HideCurrentActivePopUp"/> can hide it. A new view closes the emote wheel.
    /// </summary>
    public void ActivatePopUp(Node popup)
    {
        if (mCurrentActivePopup != popup) HideEmoteWheel();
        mCurrentActivePopup = popup;
    }

    /// <summary>Hides the view that <see cref="ActivatePopUp"/> has remembered and, with <paramref name="hideStore"/>, closes the wardrobe.</summary>
    public void HideCurrentActivePopUp(bool hideStore = true)
    {
        if (hideStore) HideCustomizeStore();
        if (mCurrentActivePopup.IsAlive()) mCurrentActivePopup.Active = false;
    }

    /// <summary>Plays the effect for a purchased season pass, if <paramref name="responce"/> is true.</summary>
    /// <param name="purchesFail">Not used.</param>
    public void ShowPassFx(bool responce, bool purchesFail)
    {
        if (responce && m_PassFx != null && passFx is not { IsRunning: true }) passFx = Run(PlayPassFx(m_PassFx));
    }

    static IEnumerator PlayPassFx(Node effect)
    {
        yield return Wait.Seconds(kPassFxDelay);
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.DogeReveal);
        effect.Active = true;
        yield return Wait.Seconds(kPassFxTime);
        effect.Active = false;
    }

    void Present(Node view)
    {
        ActivatePopUp(view);
        view.Active = true;
    }

    /// <summary>Closes the screens of the match, leaves the room and goes home.</summary>
    void LeaveMatch()
    {
        if (UIManager.Instance.GetScreen(ScreenId.InGameChatScreenId) is ChatScreen { Node.IsActive: true } chat) chat.CloseButtonOnTap();
        HideCurrentActivePopUp();
        PopUp.Id[] popupsOverResults = [ScreenId.MissionPopupId, ScreenId.DoubleRewardPopUpId, ScreenId.StorePurchaseSuccessPopUpId];
        // If none of these is open, the results are closed later, when the main menu has loaded.
        if (popupsOverResults.Any(UIManager.Instance.IsOpen)) UIManager.Instance.CloseScreen(ScreenId.GameEndStatsScreenId, playAnimation: false);
        PopUp.Id[] matchScreens =
            [ScreenId.TDMVictoryScreenId, ScreenId.IngameOnboardingMsgId, ScreenId.PingSystemScreenId, ScreenId.BattleRoyaleVictoryScreenId];
        foreach (var id in matchScreens) UIManager.Instance.CloseScreen(id, playAnimation: false);
        QZUIManager.Instance.GoHome(new ScreenNavigationArgs(showLoadingAnim: false, ScreenId.GameOptionScreenId) { shouldLeaveGameLobby = true });
    }

    static void ShowWardrobe(PopUp.Id id, string? option, string? mode, Action? onBackButtonTapped, VLDeeplinkData? deeplinkData, bool hideCurrentScreen)
    {
        GameAnalyticsEventTracker.Instance.LogUIButtonTapEvents("cart", "Login Screen", option, mode);
        WardrobeScreen.Open(id, deeplinkData, onBackButtonTapped, hideCurrentScreen);
    }

    static void Push(PopUp.Id id) => UIManager.Instance.QueuePush(id);
}
