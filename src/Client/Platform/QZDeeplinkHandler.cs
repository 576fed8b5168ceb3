/*
 * Turns a link into an action in the game, mostly through a table from view name to action that
 * the constructor fills. ProcessDeeplink is the way in: it sorts out links with a web address,
 * accepted referrals and campaign invitations, and only then looks up the view. Actions that need
 * the home screen beneath them go through AtHome, while others open over whatever is showing. One
 * LinkedRoom does the joining and quick play, and IsLoadingDeeplink reports its state.
 * Asynchronous actions are started without being awaited, so ProcessDeeplink can return before
 * anything is on screen.
 */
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
    /// <summary>
    /// Must stay a long: the value it is compared with is an object, and a constant pattern also
    /// compares the type, so an int 1 or the text "1" wouldn't match.
    /// </summary>
    const long kPreRegistrationType = 1;
    const string kCampaignType = "campaign";

    /// <summary>
    /// Shared by the room, quick play, event and mode tutorial links, so that IsLoadingDeeplink has
    /// a single state to read.
    /// </summary>
    readonly LinkedRoom mRoom = new();
    /// <summary>
    /// Keys are compared exactly, including case: "heroInfo" is found, "heroinfo" is not.
    /// </summary>
    readonly Dictionary<string, Action<VLDeeplinkData>> mViews;

    /// <summary>
    /// Entries are set by index, so a second entry with the same text would silently replace the
    /// first instead of throwing.
    /// </summary>
    public QZDeeplinkHandler() => mViews = new()
    {
        [HomeView] = _ => ShowEntryScreen(),
        [FriendsView] = ShowFriends,
        [CreateRoomView] = link => AtHome(() => GameOptionsScreen.Open(link)),
        [QuickPlayView] = link => AtHome(() => GameOptionsScreen.Open(link)),
        [JoinRoomView] = link => mRoom.Join(link).Forget(),
        [QuickPlayLobby] = link => mRoom.QuickPlay(link).Forget(),
        [GameModeFTUEView] = link => AtHome(() => ShowModeTutorial(link)),
        [PlayEventMode] = link => AtHome(() => PlayEvent(link).Forget()),
        [SquidRoyaleSeasonListView] = _ => AtHome(() => ShowEvent(id: "").Forget()),
        [SquidRoyaleDetailsView] = link => AtHome(() => ShowEvent(link.Item).Forget()),
        [DeeplinkConstants.EventKey] = link => AtHome(() => ShowEvent(link.Item).Forget()),
        [CustomizeView] = link =>
            QZPopUpManager.Instance?.ShowCustomizeStore("Deeplink", deeplinkData: link, hideCurrentScreen: link.isDailyLoginCustmizationLink),
        [InvetoryView] = link =>
            QZPopUpManager.Instance?.ShowInventory("Deeplink", deeplinkData: link, hideCurrentScreen: link.isDailyLoginCustmizationLink),
        [InboxView] = _ => Replace(ScreenId.InboxScreenId),
        [GemStoreView] = link => QZPopUpManager.Instance?.ShowStorePopup(link.View!),
        [GoldStoreView] = link => QZPopUpManager.Instance?.ShowStorePopup(link.View!),
        [CrateStoreView] = _ => OfferShopScreen.Open(ShopStreet.kCrate),
        [OfferStoreView] = OpenStore,
        [DailyStoreView] = _ => OfferShopScreen.Open(ShopStreet.kDaily),
        [HeroRosterView] = link => StarScreenScript.Open(link),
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
        [CustomView] = link => FollowCustom(link).Forget(),
    };

    static GameManager Game => GameManager.GetInstance();

    public bool IsLoadingDeeplink() => mRoom.IsJoiningGameViaDeeplink;

    /// <summary>
    /// The length pattern also rejects null, for which ContainsKey would throw. Only the table is
    /// consulted, so false doesn't mean that ProcessDeeplink ignores the link: referrals and
    /// campaigns are handled without a known view.
    /// </summary>
    public bool Knows(string? view) => view is { Length: > 0 } && mViews.ContainsKey(view);

    public Task PrepareForLink() => MenuNavigation.PrepareForLink();

    public void ProcessDeeplink(VLDeeplinkData link)
    {
        // Announcements and inbox messages open their web pages themselves.
        if (!string.IsNullOrEmpty(link.Url)) return;
        // The first match wins, so an accepted referral whose view is "home" informs the referral
        // manager and opens no screen. A view that isn't in the table does nothing.
        if (link.DeeplinkType == DeeplinkConstants.ReferralAcceptType)
            Game.referralManager?.FriendJoined(link);
        else if (IsCampaignInvitation(link))
            Safely.Call(GameActionManager.SDKActions.OnCampaignDeeplinkProcessed, link);
        else if (mViews.GetValueOrDefault(link.View ?? "") is { } open)
            open(link);
    }

    static bool IsCampaignInvitation(VLDeeplinkData link)
    {
        // Without a refer code the purpose isn't looked at, and the link is followed by its view.
        if (string.IsNullOrEmpty(link.SenderReferCode)) return false;
        return ReferralManager.GetReferralType(link.InvitePurpose) is ReferralType.CreatorCode or ReferralType.Campaign;
    }

    /// <summary>
    /// Returns before the action has run, so code placed after a call to this can't rely on the new
    /// screen.
    /// </summary>
    static void AtHome(Action open) => GoHomeAnd(open).Forget();

    static async Task GoHomeAnd(Action open)
    {
        // Awaited so that the action finds the home screen in place; if going home throws, the
        // action doesn't run.
        await MenuNavigation.GoHome();
        open();
    }

    /// <summary>Goes home, and opens the entry screen in place of the home screen.</summary>
    static void ShowEntryScreen()
    {
        // A tour of the home screen would lose the controls that it highlights.
        if (TutorialManager.Instance is { } tours && tours.IsHomeTutorialShowing()) tours.CheckAndResetCurrentTutorial(forceReset: false);
        // The replacement runs only after the way home is finished, so it is the home screen that
        // gets hidden.
        AtHome(() => Replace(ScreenId.MainEntryScreenId));
    }

    /// <summary>Opens the friends screen. A player who is in a lobby stays there.</summary>
    static void ShowFriends(VLDeeplinkData link)
    {
        if (MenuNavigation.IsInLobby) Open();
        else AtHome(Open);

        // Both branches above use this, so a friend request opens at the requests whether or not
        // the player is in a lobby.
        void Open() => FriendScreenView.Open(atRequests: link.DeeplinkType == DeeplinkConstants.FriendRequestType);
    }

    static void Replace(PopUp.Id screen) => UIManager.Instance.QueuePush(screen, shouldHideCurrentScreen: true);

    /// <summary>Opens the shop for the kind of item that the link names. Skins, hats, pets, colours and emotes are sold in the wardrobe.</summary>
    static void OpenStore(VLDeeplinkData link)
    {
        // The category decides, not the view. A link without a category, or with one not listed
        // here, ends at the offers.
        if (link.Category is StoreItemType.Skin or StoreItemType.Hat or StoreItemType.Pet or StoreItemType.Color or StoreItemType.Emote)
            QZPopUpManager.Instance?.ShowCustomizeStore("Deeplink", deeplinkData: link, hideCurrentScreen: link.isDailyLoginCustmizationLink);
        else if (link.Category is StoreItemType.Coins or StoreItemType.Gem) QZPopUpManager.Instance?.ShowStorePopup(link.Category);
        else OfferShopScreen.Open(ShopStreet.kOffer);
    }

    static void ShowHero(VLDeeplinkData link)
    {
        // A missing hero id becomes an empty one, and if the inventory isn't there or doesn't know
        // the hero, nothing opens.
        if (Game.HeroManager?.CurrentHeroInventory?.GetCurrentUpgradeLevel(link.Item ?? "") is { } hero) StarInfoScreenScript.Open(hero);
    }

    /// <summary>Opens the popup that invites friends to the player's room, or the friends screen if the player is in no room.</summary>
    static void InviteFriends()
    {
        if (!Game.SFS.IsConnectedToGameRoom())
        {
            FriendScreenView.Open();
            return;
        }
        var link = Game.GetMatchRequestDeeplinkData();
        // The invitation goes out in this player's name, so the sender is set before the popup
        // gets the link.
        link.SenderId = VLSDKManager.PlayerId;
        QZPopUpManager.Instance?.ShowFriendInvitePopup(link, canInviteFriends: true, SlideDirection.LeftToRight);
    }

    /// <summary>Joins the match of a free event. Other events are only shown, since following a link must never cost anything.</summary>
    async Task PlayEvent(VLDeeplinkData link)
    {
        // The item is tested first, so a link without an event id ends quietly instead of raising
        // the alert about the connection.
        if (string.IsNullOrEmpty(link.Item) || !QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // Has to finish before the lookup below, which reads only what is cached.
        await GameEventManager.GetInstance()!.FetchGameEventsAndDetails(fetchCached: true);
        var entry = GameEventManager.GetInstance()!.GetCachedGameEventEntryDetail(link.Item);
        // A null entry fails this pattern too. An unknown event, an inactive one, or one with a
        // fee or registration therefore goes to ShowEvent.
        if (entry is { IsEventActive: true, MustRegister: false, eventCustomData.eventFee: null }) mRoom.Play(entry);
        else await ShowEvent(link.Item);
    }

    /// <summary>Shows the event with this id, or the list of events if there is none.</summary>
    static async Task ShowEvent(string? id)
    {
        if (GameEventManager.GetInstance() is not { } events) return;
        // No events at all, or a failed fetch that gives null, opens nothing.
        if (await events.FetchGameEventsAndDetails(fetchCached: true) is not { Count: > 0 }) return;
        // An id that isn't among the fetched events leads to the list, just as an empty id does.
        if (id is { Length: > 0 } && events.GetCachedGameEventEntryDetail(id) != null) EventSeasonDetailScreen.Open(id, previous: ScreenId.HomeScreenId);
        else EventSeasonsScreen.Open(previous: ScreenId.HomeScreenId);
    }

    /// <summary>
    /// The screen receives quick play as a callback with the same link, so the match follows the
    /// mode that the tutorial was chosen for.
    /// </summary>
    void ShowModeTutorial(VLDeeplinkData link) =>
        GameModeFTUEScreen.Open(QZ_UtilityClass.GetGameIdForMode(LinkedRoom.ModeOf(link)), () => mRoom.QuickPlay(link).Forget());

    static void Share(VLDeeplinkData link)
    {
        // Here the category names the invite setting and the item holds the number of the share
        // channel.
        if (string.IsNullOrEmpty(link.Category)) return;
        if (GameSettingsManager.ConfigDetails.GetInviteSetting(link.Category) is not { } invite) return;
        // NumberStyles.None allows digits only: "3" is read as 3, while "-3", " 3" and a missing
        // item end the method.
        if (!int.TryParse(link.Item, NumberStyles.None, CultureInfo.InvariantCulture, out int source)) return;
        var channel = (SocialMediaShareSource)source;
        // Counted before the sharing starts, so the number covers attempts, not completed shares.
        AnalyticsParameterTracking.IncrementShareVia(channel);
        // Not every channel has a page of the game that can be shared.
        if (!invite.SharePage(channel)) VLShareUtility.ShareReferral(invite, channel, callback: null);
    }

    static void ShowOffer(VLDeeplinkData link)
    {
        // Crates are looked up first, so an id known to both managers shows the crate. An id known
        // to neither shows nothing.
        if (Game.CrateManager?.GetCrate(link.Item ?? "") is { } crate)
            OfferPopup.Open(OfferPopupArgs.Of(crate) with { Location = "Message_Screen", Action = "Click" });
        else if (Game.GameOfferManager?.GetOfferPack(link.Item ?? "") is { Exists: true } pack)
            OfferPopup.Open(pack, location: "Message_Screen", action: "Click");
    }

    static async Task FollowCustom(VLDeeplinkData link)
    {
        switch (link.DeeplinkType)
        {
            // A missing "type" entry gives null and doesn't match, so the link then does nothing.
            case DeeplinkConstants.GameEventPopupType when link.AdditionalData?.GetValueOrDefault("type") is kPreRegistrationType:
                await PreRegister(eventId: link.Category ?? "");
                break;
            // Needs a campaign id that is a non-empty string, but no refer code, unlike the
            // campaign invitations that ProcessDeeplink picks out earlier.
            case kCampaignType when link.AdditionalData?.GetValueOrDefault(DeeplinkConstants.CampaignIdKey) is string { Length: > 0 }:
                Safely.Call(GameActionManager.SDKActions.OnCampaignDeeplinkProcessed, link);
                break;
            case DeeplinkConstants.BattlePassPopupKey:
                await OfferPass();
                // Runs once OfferPass has returned, even if it offered nothing because the player
                // is offline or already has the golden pass.
                Safely.Call(link.Callback);
                break;
        }
    }

    static async Task PreRegister(string eventId)
    {
        // Reads the cache without fetching, so an event that isn't cached yet, or has no
        // eligibility, ends here without a message.
        if (GameEventManager.GetInstance()?.GetCachedGameEventEntryDetail(eventId)?.eventEntry is not { Eligibility: { } eligibility } entry) return;
        bool isRegistered = await PreRegistrationManager.GetInstance()!.ApprovePreRegistration(eligibility.EventEligibilityTypeId, entry.Id);
        // Only a refusal is reported here; success shows nothing.
        if (!isRegistered) QZPopUpManager.Instance?.ShowNotice(ErrorMessages.GENERIC_ERROR_MESSAGE);
    }

    /// <summary>Offers the season pass to players who don't have the golden one.</summary>
    static async Task OfferPass()
    {
        if (!QZ_UtilityClass.CheckForInternetOrShowAlert()) return;
        // If the link has started the game, the pass may not be loaded yet.
        if (Game.BattlePassManager.Current is null) await Game.BattlePassManager.FetchCurrentBattlePass(fetchCached: false);
        // Current is tested again because the fetch may have brought no pass.
        if (Game.BattlePassManager is { Current: not null, IsGoldPassUser: false }) await PumblePassPopup.Open();
    }
}
