/*
 * Holds the view names that links carry; QZDeeplinkHandler uses them as the keys of its table of
 * actions, and QZShareUtility writes one into the room links it creates.
 */
namespace Client;

/// <summary>The places in the game to which links lead.</summary>
public static class QZDeeplinkConstants
{
    /// <summary>
    /// JoinRoomView is written into shared room links, so a changed value would leave links already
    /// sent out without a matching entry.
    /// </summary>
    public const string HomeView = "home", FriendsView = "friends", InboxView = "inbox", ProfileView = "profile", InviteView = "finvite", ShareView = "share";
    public const string JoinRoomView = "join", CreateRoomView = "create", QuickPlayView = "quick", QuickPlayLobby = "quicklobby";
    public const string GameModeFTUEView = "modeFTUE", PlayEventMode = "eventMode";
    public const string SquidRoyaleDetailsView = "sr_details", SquidRoyaleSeasonListView = "sr_season";
    public const string CustomizeView = "customize", InvetoryView = "inventory", LobbyShopView = "lobbyshop";
    public const string GoldStoreView = "gold", GemStoreView = "gem", CrateStoreView = "crate", OfferStoreView = "offer", DailyStoreView = "daily";
    public const string OfferPopupView = "offerPopup", CustomView = "c";
    public const string HeroRosterView = "heroRoster", HeroInfoView = "heroInfo";
    public const string MissionsView = "missions", BattlePassView = "battlepass", DailyGiftView = "dailygift", DailySpinner = "dailyspinner";
}
