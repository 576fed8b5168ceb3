/*
 * Covers requests between players, from their arrival to the banner, badge or list row that shows
 * them. Most tests put a request into the shared request manager, directly or through AddRequest,
 * run some frames and then read the events or the nodes of the interface. The managers are
 * singletons, so what a test adds to them can reach the next one; that is why tests remove their
 * friends, requests and events again. Tests that need banners boot the shared scene first.
 */
using Engine;
using Protocol.Rooms;
using QZ.UI.Friends;
using Tarsel;
using Tarsel.Chat;
using Tarsel.Core;
using VelMora;
using VelMora.Core;
using VelMora.Core.Models;

namespace Client.Tests;

public sealed class RequestTests : IDisposable
{
    /// <summary>
    /// Requests are stored by type and signature, so two requests with this signature and the same
    /// type take the same place.
    /// </summary>
    const string kSignature = "QUABCD_Bob_Ann";

    readonly TestGame mGame = TestGame.BeforeTest();
    readonly GameManager mManager = GameManager.GetInstance();

    /// <summary>
    /// The shared request manager is emptied of friend requests and no longer polled before the
    /// game quits, so that neither reaches into a later test.
    /// </summary>
    public void Dispose()
    {
        VLRequestManager.Instance.UpdateRequests(VLRequestType.FRIEND, []);
        PollRequestManager.GetInstance().UnRegister(VLRequestManager.Instance);
        mGame.Dispose();
    }

    [Theory]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Muting_one_type_of_request_hides_neither_the_other_type_nor_responses(bool mutesFriends, bool mutesInvites)
    {
        var streamer = StreamerModeManager.Instance;
        streamer.MuteFriendRequests = mutesFriends;
        streamer.MuteGameInvites = mutesInvites;
        Assert.Equal(!mutesFriends, streamer.CanShowNotificationFor(InAppNotificationType.eFriendRequestRecived));
        Assert.Equal(!mutesInvites, streamer.CanShowNotificationFor(InAppNotificationType.eMatchRequest));
        // A response answers something that the player asked for, so it is shown under both
        // settings.
        Assert.True(streamer.CanShowNotificationFor(InAppNotificationType.eFriendRequestResponse));
    }

    [Fact]
    public void The_age_of_a_request_is_right_even_if_the_local_clock_is_wrong()
    {
        // The server is made to be two hours behind the local clock. A time equal to the server's
        // present must then be converted to the local present, with one second of tolerance on
        // each side for the time that passes between the calls.
        VLSDKManager.ServerTimestamp = Util.CurrentUTCTimestamp - 7_200;
        Assert.InRange(VLSDKManager.ToLocalClock(VLSDKManager.ServerTimestamp), Util.CurrentUTCTimestamp - 1, Util.CurrentUTCTimestamp + 1);
    }

    [Fact]
    public void A_request_can_be_repeated_once_it_was_answered_or_has_expired_and_a_withdrawn_one_is_gone()
    {
        // A small fixed time makes 999 an expiry in the past.
        VLSDKManager.ServerTimestamp = 1000;
        var requests = VLRequestManager.Instance;
        int heard = 0;
        requests.OnNewRequestReceived += _ => heard++;
        Ask();
        // The first request is still open, so its repetition is not reported.
        Ask();
        Assert.Equal(1, heard);
        requests.MarkRequestAsRespondedViaNotifications(VLRequestType.CUSTOM, kSignature);
        // It is reported because the previous one was answered. Since it has expired on arrival,
        // it does not block the next one either, and the count goes from 2 to 3.
        Ask(expireAt: 999); // has expired already
        Assert.Equal(2, heard);
        Ask();
        Assert.Equal(3, heard);

        // Null means that the list could not be fetched.
        requests.UpdateRequests(VLRequestType.CUSTOM, null);
        Assert.NotNull(requests.GetRequest(VLRequestType.CUSTOM, kSignature));
        // Unlike null, an empty list is a real answer: the server knows of no open requests, so
        // the stored one is removed.
        requests.UpdateRequests(VLRequestType.CUSTOM, []);
        Assert.Null(requests.GetRequest(VLRequestType.CUSTOM, kSignature));

        // A request with 0 never expires.
        void Ask(long expireAt = 0)
        {
            // The signature stays the same in each call, so only the state of the earlier request
            // decides whether this one is new.
            var data = new VLRequestData { type = VLRequestType.CUSTOM, signature = kSignature, senderId = "Bob" };
            var request = new VLRequest { expireAt = expireAt, data = data };
            requests.AddRequest(request, didUserInitiate: false);
        }
    }

    /// <summary>Bob asks the local player to become friends.</summary>
    static void ReceiveFriendRequest()
    {
        var request = new VLRequest { data = new VLRequestData { type = VLRequestType.FRIEND, signature = "FRIEND_Bob_Ann", senderId = "Bob" } };
        VLRequestManager.Instance.AddRequest(request, didUserInitiate: false);
    }

    [Fact]
    public void An_invitation_back_into_the_same_room_is_shown()
    {
        // The storage needs its provider before the profile is written to it below.
        LocalStorage.InitializeProvider();
        // Zoe is the local player. Bob's invitation has the same signature as hers, but is a new request.
        LocalStorage.Instance.SetString(VLSDK.kStoredProfile, """{"id":"Zoe"}""");
        var heard = new List<string>();
        VLRequestManager.Instance.OnNewRequestReceived += request => heard.Add(request.data.senderId);
        foreach (string sender in (string[])["Zoe", "Bob"])
        {
            var request = new VLRequest { data = new VLRequestData { signature = "QUABCD_Zoe_Bob", senderId = sender } };
            // The second request meets an entry with the same signature. It is still reported,
            // because its sender is different.
            VLRequestManager.Instance.AddRequest(request, didUserInitiate: false);
        }
        // The stored profile goes before the assertion, so it is removed even if that fails.
        LocalStorage.Instance.DeleteKey(VLSDK.kStoredProfile);
        Assert.Equal("Zoe Bob", string.Join(' ', heard));
    }

    [Fact]
    public void An_invitation_from_a_friend_is_the_first_one_shown_after_a_match()
    {
        TestGame.Boot();
        var game = GameManager.GetInstance();
        var banners = InAppNotificationHandler.Instance;
        // Bob has to be a friend before the invitations arrive. He is the second of three senders,
        // so neither the order of arrival nor its reverse would put him first.
        VLFriendManager.Instance.UpdateFriend(VLConstants.ClientGameId, new VLFriend { playerId = "Bob" });
        // During a match the banners wait in a queue, which is what the test needs to have three
        // of them to choose from.
        game.gameState = SubState.InGame;
        foreach (string sender in (string[])["Zoe", "Bob", "Kim"])
        {
            var invitation = new FriendMessageDetails(sender, sender, $"{sender} invites you", senderAvatar: null, deeplinkAction: null);
            GameActionManager.ChatActions.OnFriendInviteDetailsReceived!(invitation);
        }
        game.gameState = SubState.None;
        // Leaving the match does not show the banner by itself here, so the queue is checked
        // explicitly. It happens within a frame, so that awaited work continues in later frames.
        TestGame.CallInFrame(() => banners.CheckForQuequedNotifications(InAppNotificationUIType.eNone));
        string message = Quorrels.Elements.Find("ChatNotification")!.Find("Message")!.Get<Label>()!.Text;
        // The two invitations that are left and the friend are removed before the assertion, so a
        // failure here does not disturb later tests.
        banners.RemoveQueuedNotificationOfType(InAppNotificationUIType.eChat);
        VLFriendManager.Instance.RemoveFriend("Bob");
        // The banner shows its text in capitals, hence the difference from the message that was
        // sent.
        Assert.Equal("BOB INVITES YOU", message);
    }

    [Fact]
    public void The_banner_of_an_invitation_shows_the_current_mode_of_the_room()
    {
        TestGame.Boot();
        InAppNotificationDetail invitation = new(InAppNotificationType.eMatchRequest, "Bob wants to play with you!", SenderId: "Bob", Signature: kSignature);
        // The room's mode must be stored first, because the invitation itself names no mode, only
        // the signature under which the request is found.
        SetModeOfRoom(GameMode.HIDE_N_SEEK);
        TestGame.CallInFrame(() => QZPopUpManager.Instance!.ShowInAppNotificationPopUp(invitation));
        App.Advance(0.1f);
        string modeAtFirst = ShownMode();

        // The banner stays open while the room changes its mode.
        SetModeOfRoom(GameMode.MURDER_MYSTERY);
        App.Advance(0.1f);
        string modeAfterChange = ShownMode();

        // The request is removed before the assertion, so it does not outlive a failed test.
        VLRequestManager.Instance.RemoveRequest(VLRequestType.MATCH, kSignature);
        Assert.Equal(("HIDE & SEEK", "DEVIL HUNT"), (modeAtFirst, modeAfterChange));

        static void SetModeOfRoom(GameMode mode)
        {
            string room = """{"data":{"mode":""" + (int)mode + "}}";
            // Writing to the bucket replaces the stored request without reporting a new one. The
            // open banner therefore has to notice the change by itself.
            VLRequestManager.Instance.Bucket(VLRequestType.MATCH)[kSignature] = new()
            {
                data = new() { type = VLRequestType.MATCH, signature = kSignature, senderId = "Bob", dataAsJson = room },
            };
        }

        // The first line of the banner names the mode.
        static string ShownMode() => Quorrels.Elements.Find("ChatNotification")!.Find("Message")!.Get<Label>()!.Text.Split('\n')[0];
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_friend_request_is_gone_if_its_sender_is_already_a_friend(bool isFriendBefore)
    {
        // The friendship is added either before or after the request, and both orders must end
        // without a request: one is refused on arrival, the other removed later.
        if (isFriendBefore) AddFriend();
        ReceiveFriendRequest();
        if (!isFriendBefore) AddFriend();
        Assert.Empty(VLRequestManager.Instance.ReceivedFriendRequests);
        VLFriendManager.Instance.RemoveFriend("Bob");

        static void AddFriend() => VLFriendManager.Instance.UpdateFriend(VLConstants.ClientGameId, new VLFriend { playerId = "Bob" });
    }

    [Theory]
    [InlineData("FriendsScreen", "SubTabs/Requests/News")]
    [InlineData("InboxScreen", "FriendsTab/Flag")]
    public void Notifications_received_while_a_screen_opens_are_marked_on_its_tabs(string screen, string badge)
    {
        Node opening = null!;
        // The screen calls the server. The response must not arrive during a later test.
        TestGame.CallInFrame(() => opening = Content.Get<Template>(screen)!.Make());
        // The request and the new friend arrive after the screen was made but before its first
        // frames have run, so a screen that began to listen too late would miss them.
        ReceiveFriendRequest();
        GameActionManager.FriendActions.OnFriendAdded?.Invoke(new VLFriend { playerId = "Cat" });
        App.Advance(0.1f);
        Assert.True(opening.Find(badge)!.Active);
    }

    [Fact]
    public void An_invitation_to_an_event_shows_the_event()
    {
        GameEventManager.InitService(null!, "Ann", allowCaching: true);
        var entry = new Api.EventEntry { Id = "YARD", Title = "Pool Party", DataAsJson = """{"stile":"tile_squid","iconKey":"squid"}""" };
        GameEventManager.GetInstance()!.SetGameEventEntryDetail(VLConstants.ClientGameId, new(entry, entryStatus: default));
        // The invitation is built from the state of the current room, so a room with an event is
        // staged first. The cache is recomputed only after the settings were added, since it is
        // derived from them.
        mManager.GameData.State = new State();
        var room = StagedActors.Add(Types.GAME, Ids.GAME);
        StagedActors.Give(room, Types.GENERAL_SETTINGS, new GeneralSettings { eventId = "YARD", map = GeneralSettings.DPGMapId });
        mManager.GameData.State.ReComputeCache("Ann");
        // The data makes the same journey as a real invitation: from the room into a deep link,
        // then into JSON that the row has to read.
        var request = new VLRequest { data = new VLRequestData { dataAsJson = VLDeeplinkData.ToJSONString(mManager.GetMatchRequestDeeplinkData()) } };
        var row = Content.Get<Template>("GameTicketRow")!.Make();
        var cell = row.Get<GameRequestCellView>()!;
        TestGame.CallInFrame(() => cell.SetData(new(request, sender: default, descriptions: null, game: null), _ => { }, isFirst: true));
        App.Advance(0.1f);
        Assert.Equal((true, false), (row.Find("Event")!.Active, row.Find("Avatar")!.Active));
        // The icon's name is the prefix "event_" followed by the iconKey of the entry, here
        // "squid".
        Assert.Equal("event_squid", row.Find("Event/Icon")!.Get<Image>()!.Sprite?.Name);
        // The title of the event takes the place of the mode, in capitals, and the map stays
        // empty.
        Assert.Equal(("POOL PARTY", ""), (row.Find("Mode")!.Get<Label>()!.Text, row.Find("Map")!.Get<Label>()!.Text));
        GameEventManager.GetInstance()!.RemoveAllGameEventEntryDetails(VLConstants.ClientGameId);
    }
}
