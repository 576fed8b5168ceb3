using System.Globalization;
using QZ.UI.Friends;
using Quorrels.UI.Screens;
using QZ_UIScreens;
using Tarsel.Analytics;
using Tarsel.Core;
using VelMora;
using static Client.QZDeeplinkConstants;

namespace Client;

/// <summary>Follows links to places in the game, such as a friend's room, the shop or the daily rewards.</summary>
public sealed class QZDeeplinkHandler : IDeeplinkHandler
{
    const int kPreRegistrationType = 1;

    readonly LinkedRoom mRoom = new();
    readonly Dictionary<string, Action<VLDeeplinkData>> mViews;

    public QZDeeplinkHandler() => mViews = new()
    {
        [HomeView] = _ =>
        {
            if (TutorialManager.Instance is { } tours && tours.IsHomeTutorialShowing()) tours.CheckAndResetCurrentTutorial(forceReset: false);
            AtHome(() => Replace(ScreenId.MainEntryScreenId));
        },
        [FriendsView] = ShowFriends,
        [CreateRoomView] = record => AtHome(() => GameOptionsScreen.Open(record)),
        [QuickPlayView] = record => AtHome(() => GameOptionsScreen.Open(record)),
        [JoinRoomView] = record => mRoom.Join(record).Forget(),
        [QuickPlayLobby] = record => mRoom.QuickPlay(record).Forget(),
        [GameModeFTUEView] = record => AtHome(() => ShowModeTutorial(record)),
        [PlayEventMode] = record => AtHome(() => PlayEvent(record).Forget()),
        [SquidRoyaleSeasonListView] = _ => AtHome(() => ShowEvent("").Forget()),
        [SquidRoyaleDetailsView] = record => AtHome(() => ShowEvent(record.Item).Forget()),
        [DeeplinkConstants.EventKey] = record => AtHome(() => ShowEvent(record.Item).Forget()),
        [CustomizeView] = record =>
            QZPopUpManager.Instance?.ShowCustomizeStore("Deeplink", deeplinkData: record, hideCurrentScreen: record.isDailyLoginCustmizationLink),
        [InvetoryView] = record =>
            QZPopUpManager.Instance?.ShowInventory("Deeplink", deeplinkData: record, hideCurrentScreen: record.isDailyLoginCustmizationLink),
        [InboxView] = _ => Replace(ScreenId.InboxScreenId),
        [GemStoreView] = record => QZPopUpManager.Instance?.ShowStorePopup(record.View!),
        [GoldStoreView] = record => QZPopUpManager.Instance?.ShowStorePopup(record.View!),
        [CrateStoreView] = _ => OfferShopScreen.Open(ShopStreet.kCrate),
        [OfferStoreView] = OpenStore,
        [DailyStoreView] = _ => OfferShopScreen.Open(ShopStreet.kDaily),
        [HeroRosterView] = record => StarScreenScript.Open(record),
        [HeroInfoView] = ShowHero,
        [MissionsView] = _ => PumblePassScreen.Open(missions: true).Forget(),
        [BattlePassView] = _ => PumblePassScreen.Open().Forget(),
        [DailyGiftView] = _ => QZPopUpManager.Instance?.ShowCalenderPopup(),
        [QZDeeplinkConstants.DailySpinner] = _ => QZPopUpManager.Instance?.ShowSpinPopup(),
        [ProfileView] = _ => PlayerUserNameField.ShowMyProfile(),
        [LobbyShopView] = _ => CustomLobbyShopScript.Open(),
        [InviteView] = _ => InviteFriends(),
        [QZDeeplinkConstants.ShareView] = Share,
        [OfferPopupView] = ShowOffer,
        [CustomView] = record => FollowCustom(record).Forget(),
    };

    static GameManager Game => GameManager.GetInstance();

    public bool IsLoadingDeeplink() => mRoom.IsJoiningGameViaDeeplink;

    public bool Knows(string? view) => view is { Length: > 0 } && mViews.ContainsKey(view);

    public Task PrepareForLink() => MenuNavigation.PrepareForLink();

    public void ProcessDeeplink(VLDeeplinkData record)
    {
        if (!string.IsNullOrEmpty(record.Url)) return;
        if (record.DeeplinkType == DeeplinkConstants.ReferralAcceptType)
            Game.referralManager?.FriendJoined(record);
        else if (!string.IsNullOrEmpty(record.SenderReferCode)
            && ReferralManager.GetReferralType(record.InvitePurpose) is ReferralType.CreatorCode or ReferralType.Campaign)
            Safely.Call(GameActionManager.SDKActions.OnCampaignDeeplinkProcessed, record);
        else if (mViews.GetValueOrDefault(record.View ?? "") is { } open)
            open(record);
    }

    static void AtHome(Action open) => GoHomeAnd(open).Forget();

    static async Task GoHomeAnd(Action open)
    {
        await MenuNavigation.GoHome();
        open();
    }

    /// <summary>Opens the friends screen. A player who is in a lobby stays there.</summary>
    static void ShowFriends(VLDeeplinkData record)
    {
        if (MenuNavigation.IsInLobby) Open();
        else AtHome(Open);

        void Open() => FriendScreenView.Open(atRequests: record.DeeplinkType == DeeplinkConstants.FriendRequestType);
    }

    static void Replace(PopUp.Id screen) => UIManager.Instance.QueuePush(screen, shouldHideCurrentScreen: true);

    /// <summary>Opens the shop that sells a kind of item. Clothes and pets are sold in the wardrobe.</summary>
    static void OpenStore(VLDeeplinkData record)
    {
        if (record.Category is StoreItemType.Skin or StoreItemType.Hat or StoreItemType.Pet or StoreItemType.Color or StoreItemType.Emote)
            QZPopUpManager.Instance?.ShowCustomizeStore("Deeplink", deeplinkData: record, hideCurrentScreen: record.isDailyLoginCustmizationLink);
        else if (record.Category is StoreItemType.Coins or StoreItemType.Gem) QZPopUpManager.Instance?.ShowStorePopup(record.Category);
        else OfferShopScreen.Open(ShopStreet.kOffer);
    }

    static void ShowHero(VLDeeplinkData record)
    {
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentUpgradeLevel(record.Item ?? "") is { } hero) StarInfoScreenScript.Open(hero);
    }

    /// <summary>Invites friends to the player's room. Without a room it opens the friends screen.</summary>
    static void InviteFriends()
    {
        if (!Game.SFS.IsConnectedToGameRoom())
        {
            FriendScreenView.Open();
            return;
        }
        var room = Game.GetMatchRequestDeeplinkData();
        room.SenderId = VLSDKManager.PlayerId;
        QZPopUpManager.Instance?.ShowFriendInvitePopup(room, true, SlideDirection.LeftToRight);
    }

    /// <summary>Joins a free event. If it costs something it is only shown, since a link must never pay.</summary>
    async Task PlayEvent(VLDeeplinkData record)
    {
        if (string.IsNullOrEmpty(record.Item) || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        await GameEventManager.GetInstance()!.FetchGameEventsAndDetails(true);
        var entry = GameEventManager.GetInstance()!.GetCachedGameEventEntryDetail(record.Item);
        if (entry is { IsEventActive: true, MustRegister: false, eventCustomData.eventFee: null }) mRoom.Play(entry);
        else await ShowEvent(record.Item);
    }

    /// <summary>Shows an event, or all of them if that one is over.</summary>
    static async Task ShowEvent(string? id)
    {
        if (GameEventManager.GetInstance() is not { } events || await events.FetchGameEventsAndDetails(true) is not { Count: > 0 }) return;
        if (id is { Length: > 0 } && events.GetCachedGameEventEntryDetail(id) != null) EventSeasonDetailScreen.Open(id, ScreenId.HomeScreenId);
        else EventSeasonsScreen.Open(ScreenId.HomeScreenId);
    }

    void ShowModeTutorial(VLDeeplinkData record) =>
        GameModeFTUEScreen.Open(QZ_UtilityClass.GetGameIdForMode(LinkedRoom.ModeOf(record)), () => mRoom.QuickPlay(record).Forget());

    static void Share(VLDeeplinkData record)
    {
        if (string.IsNullOrEmpty(record.Category) || GameSettingsManager.ConfigDetails.GetInviteSetting(record.Category) is not { } invite
            || !int.TryParse(record.Item, NumberStyles.None, CultureInfo.InvariantCulture, out int source)) return;
        var channel = (SocialMediaShareSource)source;
        AnalyticsParameterTracking.IncrementShareVia(channel);
        if (!invite.SharePage(channel)) VLShareUtility.ShareReferral(invite, channel, null);
    }

    static void ShowOffer(VLDeeplinkData record)
    {
        if (Game.CrateManager?.GetCrate(record.Item ?? "") is { } crate)
            OfferPopup.Open(OfferPopupArgs.Of(crate) with { Location = "Message_Screen", Action = "Click" });
        else if (Game.GameOfferManager?.GetOfferPack(record.Item ?? "") is { Exists: true } pack)
            OfferPopup.Open(pack, "Message_Screen", "Click");
    }

    static async Task FollowCustom(VLDeeplinkData record)
    {
        switch (record.DeeplinkType)
        {
            case DeeplinkConstants.GameEventPopupType when record.AdditionalData?.GetValueOrDefault("type") is long and kPreRegistrationType:
                if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(record.Category ?? "") is { eventEntry: { Eligibility: { } list } entry }
                    && !await PreRegistrationManager.GetInstance()!.ApprovePreRegistration(list.EventEligibilityTypeId, entry.Id))
                    QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
                break;
            case "campaign" when record.AdditionalData?.GetValueOrDefault(DeeplinkConstants.CampaignIdKey) is string { Length: > 0 }:
                Safely.Call(GameActionManager.SDKActions.OnCampaignDeeplinkProcessed, record);
                break;
            case DeeplinkConstants.BattlePassPopupKey:
                await OfferPass();
                Safely.Call(record.Callback);
                break;
        }
    }

    /// <summary>Offers the season pass to players who don't have the golden one.</summary>
    static async Task OfferPass()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // If the link has started the game, the pass isn't loaded yet.
        if (Game.BattlePassManager.Current is null) await Game.BattlePassManager.FetchCurrentBattlePass(false);
        if (Game.BattlePassManager is { Current: not null, IsGoldPassUser: false }) await PumblePassPopup.Open();
    }
}
