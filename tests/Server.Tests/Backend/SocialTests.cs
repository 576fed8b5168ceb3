/*
 * Checks friendships, referral codes, invitations, notifications, messages and parties, mostly
 * through the gRPC calls that a client makes. Each test starts a server of its own, so device
 * names can repeat and moving the clock disturbs no other test. AskAsync sends a friend request,
 * PendingAsync lists the open ones, AnswerAsync replies to one and FriendsAsync shows the outcome.
 * They refer to a request by its signature, which SignatureOf builds alike for both players. Where
 * play would take too long to reach a state, a test writes it with AccountEditor or reports
 * matches to Local.Accounts directly.
 */
using Api;
using Protocol;
using GameMap = Protocol.Rooms.GameMap;
using GameMode = Protocol.Rooms.GameMode;

namespace Server.Tests;

public sealed class SocialTests
{
    /// <summary>Gems that each of the two players gets when one follows the other's link.</summary>
    const int kReferralGems = 15;

    /// <summary>The most gems that a player can get for inviting friends.</summary>
    const int kMaxReferralGems = 1500;

    /// <summary>Desktop notifications per minute that a player can get from one friend, or from all strangers together.</summary>
    const int kMaxPushesPerMinute = 6;

    /// <summary>
    /// Follows one friendship from request to block. The steps build on each other, so their order
    /// matters.
    /// </summary>
    [Fact]
    public async Task Only_the_receiver_can_accept_a_friend_request_and_blocking_ends_the_friendship_for_both()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // The greater ID comes first, by ordinal comparison, so both players get the same text.
        // For the IDs "a" and "b" it is "FRIEND_b_a", whoever asks.
        var signature = SignatureOf(pip.Id, moss.Id);
        Assert.Equal(ErrorCode.Success, await AskAsync(pip, moss.Id, signature));
        // A signature must name the two players concerned. This one names neither.
        Assert.Equal(ErrorCode.RequestSendInvalid, await AskAsync(pip, moss.Id, "FRIEND_a_b"));
        // Here the signature fits, but nobody can befriend themselves.
        Assert.Equal(ErrorCode.RequestSendInvalid, await AskAsync(pip, pip.Id, SignatureOf(pip.Id, pip.Id)));

        // The list also contains requests that the player has sent, so Pip sees the signature
        // needed for the attempt below.
        Assert.Equal(signature, Assert.Single(await PendingAsync(pip)).Signature);
        Assert.NotEqual(ErrorCode.Success, await AnswerAsync(pip, signature, "accept"));
        // The client repeats the request if the first answer is lost.
        for (var i = 0; i < 2; i++)
            Assert.Equal(ErrorCode.Success, await AnswerAsync(moss, signature, "accept"));
        Assert.Empty(await PendingAsync(moss));
        Assert.Contains(moss.Id, await FriendsAsync(pip));
        Assert.Contains(pip.Id, await FriendsAsync(moss));

        // Sent while the two are still friends, so that a poke already lies in the inbox when Moss
        // blocks Pip.
        var poke = new SendPushRequest { ToPlayerIds = { moss.Id }, DataAsJson = """{"data":{"type":"poke"}}""" };
        Assert.Equal(ErrorCode.Success, (await new Message.MessageClient(pip.Channel).SendPushAsync(poke, pip.Headers)).Status.Code);
        await new Friend.FriendClient(moss.Channel).BlockFriendAsync(new BlockFriendRequest { FriendId = pip.Id }, moss.Headers);
        // Blocking also takes back the pokes that the blocked player has sent before.
        Assert.DoesNotContain((await new Message.MessageClient(moss.Channel).GetMessagesAsync(new GetMessagesRequest(), moss.Headers)).Messages,
            letter => letter.Id.StartsWith("poke-", StringComparison.Ordinal));
        Assert.DoesNotContain(moss.Id, await FriendsAsync(pip));
        // A blocked player isn't told. The request just never arrives.
        Assert.Equal(ErrorCode.Success, await AskAsync(pip, moss.Id, signature));
        Assert.Empty(await PendingAsync(moss));
        // The player who has blocked the other does get an error, unlike the blocked one above.
        Assert.Equal(ErrorCode.RequestSendInvalid, await AskAsync(moss, pip.Id, signature));
    }

    [Fact]
    public async Task Deleting_an_account_removes_all_data_of_its_player()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // The friendship and the two reports below leave Moss's ID in data about Pip too, which
        // the deletion must also reach.
        await AskAsync(pip, moss.Id, SignatureOf(pip.Id, moss.Id));
        await AnswerAsync(moss, SignatureOf(pip.Id, moss.Id), "accept");
        // Each reports the other, so Moss appears both as reporter and as reported.
        foreach (var (who, other) in new[] { (pip, moss), (moss, pip) })
            Assert.Equal(ErrorCode.Success, (await who.Account.ReportPlayerAsync(new ReportPlayerRequest { UserId = other.Id }, who.Headers)).Status.Code);
        // Only asks for the deletion. The account remains until the sign-ins below.
        await moss.Account.CreatePlayerDeleteAsync(new CreatePlayerDeleteRequest { PlayerId = moss.Id }, moss.Headers);

        // The first sign-in after the wait gives the player more time. The second one deletes the account.
        for (var signIn = 0; signIn < 2; signIn++)
        {
            server.Local.Clock.Advance(TimeSpan.FromDays(30));
            // The known device signs Moss in again, and this sign-in is what carries the deletion
            // forward. Time alone wouldn't be enough.
            await server.NewPlayerAsync("device-2");
        }
        // No table may still contain the ID.
        Assert.Empty(AccountEditor.TablesWith(server.DataFolder, moss.Id));
    }

    [Fact]
    public async Task A_player_who_changes_the_name_while_in_the_chat_writes_under_the_new_one()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        // The chat still uses the name with which the player has signed in.
        var message = new KeyValues().PutUtf(ChatCommands.SENDER, pip.Id).PutUtf(ChatCommands.SENDER_NAME, "Before");
        // Calls the account service directly, as the chat would, with a sender name that doesn't
        // match the account.
        var kept = await server.Local.Accounts.KeepAsync("global", message, pip.Id);
        // The kept message has the name from the account in place of the one that was passed in.
        Assert.Equal(pip.Profile.DisplayName, kept!.Message.GetText(ChatCommands.SENDER_NAME));
    }

    [Fact]
    public async Task Mutual_friend_requests_make_friends_and_a_poke_waits_for_an_absent_friend()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        var signature = SignatureOf(pip.Id, moss.Id);
        var poke = new SendPushRequest
        {
            TemplateId = "REQUEST-MSG",
            ToPlayerIds = { moss.Id },
            DataAsJson = """{"title":"x","data":{"type":"poke","url":"file:///bin/sh"}}"""
        };
        // The two aren't friends yet, so the poke is refused. The same poke succeeds further down,
        // which shows that only the friendship was missing.
        Assert.NotEqual(ErrorCode.Success, (await new Message.MessageClient(pip.Channel).SendPushAsync(poke, pip.Headers)).Status.Code);

        await AskAsync(pip, moss.Id, signature);
        // Moss's own request meets the open one from Pip and counts as consent. No separate answer
        // is needed, and nothing stays pending.
        Assert.Equal(ErrorCode.Success, await AskAsync(moss, pip.Id, signature));
        Assert.Contains(moss.Id, await FriendsAsync(pip));
        Assert.Empty(await PendingAsync(pip));

        // Both pokes succeed for the sender, but the inbox below holds a single letter.
        for (var i = 0; i < 2; i++)
            Assert.Equal(ErrorCode.Success, (await new Message.MessageClient(pip.Channel).SendPushAsync(poke, pip.Headers)).Status.Code);
        var inbox = (await new Message.MessageClient(moss.Channel).GetMessagesAsync(new GetMessagesRequest(), moss.Headers)).Messages;
        var letter = Assert.Single(inbox, message => message.Id.StartsWith("poke-", StringComparison.Ordinal));
        // The address in the sender's data must not become the letter's link.
        Assert.Equal(("", false), (letter.DeepLink, letter.Read));

        // A poke can be read for a week. After that, it is deleted from the record when the player next opens the inbox.
        server.Local.Clock.Advance(TimeSpan.FromDays(8));
        // The reply doesn't matter here. The call is made because opening the inbox is what
        // deletes old pokes.
        await new Message.MessageClient(moss.Channel).GetMessagesAsync(new GetMessagesRequest(), moss.Headers);
        // Reads the saved record itself. The reply of the server couldn't tell a deleted letter
        // from one that is merely hidden.
        using var accounts = new AccountStore(server.DataFolder);
        Assert.DoesNotContain(letter.Id, accounts.Run(store => store.Find(moss.Id)!.Game!.Inbox.Keys.ToList()));
    }

    [Theory]
    [InlineData("quorrels://play?refer_code=a+b/c", true)]
    [InlineData("https://evil.example/?refer_code=a", false)]
    public async Task Only_links_of_the_game_can_be_shortened_and_any_player_can_follow_them(string address, bool isKept)
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // The first address contains a plus sign and a slash, which must survive being kept and
        // found again.
        var kept = await new Links.LinksClient(pip.Channel).KeepAsync(new KeepLinkRequest { Address = address }, pip.Headers);
        Assert.Equal(isKept, kept.Status.Code == ErrorCode.Success);
        // Moss looks up what Pip has kept, so a link isn't bound to its maker. For a refused
        // address, the search finds nothing.
        var found = await new Links.LinksClient(moss.Channel).FindAsync(new FindLinkRequest { Id = kept.Id }, moss.Headers);
        Assert.Equal(isKept ? address : "", found.Address);
    }

    [Fact]
    public async Task A_referral_code_makes_friends_and_rewards_both_once_but_not_if_its_owner_uses_it()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        var foe = await server.NewPlayerAsync("device-3");
        // A device that is signed in and registers again gets a second account.
        var registration = new ProfileRegistrationRequest { Type = ProfileType.AndroidDevice, ProfileId = "device-1", DisplayName = "Wobbles" };
        // Pip's headers make the difference. NewPlayerAsync with this device would only sign Pip
        // in again.
        var second = await pip.Account.RegisterProfileAsync(registration, pip.Headers);
        // The second account uses the same connection as Pip but has its own token, so calls
        // through it count as another player.
        var pipAgain = new TestPlayer { Channel = pip.Channel, Profile = second.Profile, Token = second.Token };
        await pipAgain.Account.RegisterForGameAsync(new GameRegistrationRequest { GameId = "zun", PlayerId = pipAgain.Id }, pipAgain.Headers);
        // One block is enough to make the code fail in both directions, as the two cases with this
        // player show.
        await new Friend.FriendClient(pip.Channel).BlockFriendAsync(new BlockFriendRequest { FriendId = foe.Id }, pip.Headers);

        // Also serves as the starting amount of Moss, since both accounts are new and have the
        // same gems.
        var before = await pip.CoinsAsync("gem");
        (TestPlayer Who, TestPlayer Sender, ErrorCode Outcome)[] cases =
        [
            (pip, pip, ErrorCode.PlayerConsumereferalcodeCodeNotFound),
            (pipAgain, pip, ErrorCode.PlayerConsumereferalcodeCodeNotFound),
            (foe, pip, ErrorCode.PlayerConsumereferalcodeCodeNotFound),
            (pip, foe, ErrorCode.PlayerConsumereferalcodeCodeNotFound),
            (moss, pip, ErrorCode.Success),
            (moss, pip, ErrorCode.PlayerConsumereferalcodeCodeAlreadyConsumed),
            (pip, moss, ErrorCode.PlayerConsumereferalcodeCodeAlreadyConsumed),
        ];
        // The cases run in order. Refused codes use up nothing, so Moss succeeds in the fifth
        // case. After that, neither of the two can gain from the other again, not even with the
        // roles swapped.
        foreach (var (who, sender, outcome) in cases)
        {
            var code = (await sender.Account.GenerateReferalCodeAsync(new ReferalCodeRequest(), sender.Headers)).ReferralCode;
            Assert.Equal(outcome, (await who.Account.ConsumeReferalCodeAsync(new ConsumeCodeRequest { ReferralCode = code }, who.Headers)).Status.Code);
        }
        // Seven attempts bring each of the two 15 gems, once.
        Assert.Equal((before + kReferralGems, before + kReferralGems), (await pip.CoinsAsync("gem"), await moss.CoinsAsync("gem")));
        Assert.Contains(moss.Id, await FriendsAsync(pip));
    }

    /// <summary>A referral code is outdated once its owner has blocked somebody.</summary>
    [Fact]
    public async Task A_public_player_ID_or_an_outdated_referral_code_only_sends_a_friend_request()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        var foe = await server.NewPlayerAsync("device-3");
        var old = await CodeAsync(pip);
        // Asking again returns the same code as long as its owner blocks nobody.
        Assert.Equal(old, await CodeAsync(pip));
        await new Friend.FriendClient(pip.Channel).BlockFriendAsync(new BlockFriendRequest { FriendId = foe.Id }, pip.Headers);
        // Another device means another account, which Pip hasn't blocked. Only the change of the
        // code keeps this player from becoming a friend at once.
        var foeAgain = await server.NewPlayerAsync("device-4");
        foreach (var (who, code) in new[] { (moss, pip.Profile.ShortId), (foeAgain, old) })
        {
            var answer = await who.Account.ConsumeReferalCodeAsync(new ConsumeCodeRequest { ReferralCode = code }, who.Headers);
            // The call succeeds, but without referral data, so the client has no reward to show.
            Assert.Equal((ErrorCode.Success, ""), (answer.Status.Code, answer.ReferralDataAsJson));
            // Pip has to decide on the request, as with any other.
            Assert.Contains(await PendingAsync(pip), request => request.SenderId == who.Id);
            Assert.DoesNotContain(who.Id, await FriendsAsync(pip));
        }
        // A current code still works for Moss, so following the public ID before hasn't used up
        // the one referral that makes friends at once.
        await moss.Account.ConsumeReferalCodeAsync(new ConsumeCodeRequest { ReferralCode = await CodeAsync(pip) }, moss.Headers);
        Assert.Contains(moss.Id, await FriendsAsync(pip));

        // Only the first valid link that a player follows makes friends at once. Later ones only send a friend request.
        await moss.Account.ConsumeReferalCodeAsync(new ConsumeCodeRequest { ReferralCode = await CodeAsync(foeAgain) }, moss.Headers);
        Assert.Contains(await PendingAsync(foeAgain), request => request.SenderId == moss.Id);
        Assert.DoesNotContain(moss.Id, await FriendsAsync(foeAgain));

        async Task<string> CodeAsync(TestPlayer of) => (await of.Account.GenerateReferalCodeAsync(new ReferalCodeRequest(), of.Headers)).ReferralCode;
    }

    [Fact]
    public async Task The_reward_for_using_a_referral_code_is_paid_even_at_the_limit_for_inviting_friends()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // Puts Moss at the limit for inviting. Moss is the invited player here, so the 15 gems
        // must come all the same.
        AccountEditor.Put(server.DataFolder, moss.Id, "$.Game.ReferralPaid", $"{kMaxReferralGems}");
        var before = await moss.CoinsAsync("gem");
        var code = (await pip.Account.GenerateReferalCodeAsync(new ReferalCodeRequest(), pip.Headers)).ReferralCode;
        await moss.Account.ConsumeReferalCodeAsync(new ConsumeCodeRequest { ReferralCode = code }, moss.Headers);
        Assert.Equal(before + kReferralGems, await moss.CoinsAsync("gem"));
    }

    [Fact]
    public async Task Bots_can_be_found_have_profiles_and_accept_friend_requests_after_a_while()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var before = await FriendsAsync(player);
        Assert.Equal(4, before.Count); // new players have some bots as friends
        // A page of 11 has room for more than the player's four friends, so that a bot who isn't
        // one of them can be found.
        var found = (await player.Account.SearchPlayersAsync(new SearchPlayersRequest { SearchTerm = "pixel", RecordsPerPage = 11, PageNumber = 1 },
            player.Headers)).Players;
        var bot = found.First(profile => !before.Contains(profile.PlayerId)).PlayerId;
        Assert.Equal(player.Id.Length, bot.Length); // all IDs are equally long, so that none is ever part of another

        await AskAsync(player, bot, SignatureOf(player.Id, bot));
        // The request has been sent, but the bot hasn't answered yet.
        Assert.DoesNotContain(bot, await FriendsAsync(player));
        // Bots answer after 4 to 20 seconds.
        server.Local.Clock.Advance(TimeSpan.FromSeconds(21));
        // The request must not disappear before the client knows of the friendship. Otherwise it would look declined.
        Assert.Equal(bot, Assert.Single(await PendingAsync(player)).ReceiverId);
        // Asked only after the pending requests, because loading the list of friends is how the
        // client learns of the friendship.
        Assert.Contains(bot, await FriendsAsync(player));

        // An unknown ID is left out of the reply and doesn't make the whole call fail.
        var described = await player.Account.DescribePlayersAsync(new DescribePlayersRequest { PlayerIds = { bot, "nobody" } }, player.Headers);
        Assert.Equal([bot], described.Descriptions.Keys);
        Assert.NotEmpty(described.Descriptions[bot].Player.PlayerForGame.Inventory.Equipped);
    }

    [Fact]
    public async Task An_invitation_passes_on_only_the_data_needed_to_join_the_room()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // Mixes the room and mode, which are needed to join, with a foreign view and addresses on
        // both levels of the JSON.
        var data = new RequestData
        {
            Type = RequestType.Match,
            ReceiverId = moss.Id,
            Signature = SignatureOf(pip.Id, moss.Id, about: "QUABCD"),
            DataAsJson = """{"view":"shop","url":"file:///bin/sh","room":"QUABCD","data":{"mode":8,"canPlay":true,"url":"x"}}""",
        };
        var client = new Request.RequestClient(pip.Channel);
        // The sender asks for the longest possible life, but the invitation still expires after
        // two minutes.
        Assert.Equal(ErrorCode.Success, (await client.SendAsync(new SendRequest { Data = data, ExpireAt = long.MaxValue }, pip.Headers)).Status.Code);
        var got = Assert.Single(await PendingAsync(moss, RequestType.Match));
        // The view is replaced, the type is added and both addresses are gone. Room, mode and
        // "canPlay" come through.
        Assert.Equal("""{"view":"join","type":"mreq","room":"QUABCD","data":{"mode":8,"canPlay":true}}""", got.DataAsJson);
        // Invitations expire after two minutes, and the next request removes them from the store.
        server.Local.Clock.Advance(TimeSpan.FromSeconds(121));
        Assert.Empty(await PendingAsync(moss, RequestType.Match));
        // This friend request is sent because sending one clears out expired requests. Listing
        // them only leaves them out.
        await AskAsync(moss, pip.Id, SignatureOf(pip.Id, moss.Id));
        // Looks into the table itself, since the list of pending requests wouldn't show an expired
        // row that is still stored.
        using var store = new AccountStore(server.DataFolder);
        var kept = store.Run(open => open.Query("SELECT type FROM requests", row => (RequestType)row.GetInt32(0)));
        Assert.Equal([RequestType.Friend], kept);
    }

    [Fact]
    public async Task Invitations_are_limited_for_each_friend_and_for_all_strangers_together()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        // Two requests in opposite directions make Pip a friend, so Pip's invitations count apart
        // from those of strangers.
        await AskAsync(pip, moss.Id, SignatureOf(pip.Id, moss.Id));
        await AskAsync(moss, pip.Id, SignatureOf(pip.Id, moss.Id));
        // Sends 15 invitations, for the rooms QUAB00 to QUAB14, of which ten stay open.
        await InviteAsync(pip, rooms: 15);
        var open = await PendingAsync(moss, RequestType.Match);
        Assert.Equal(10, open.Count);
        // The last invitation is among the ten, so a full list gives up an older one and doesn't
        // turn away the new one.
        Assert.Contains(open, invitation => invitation.Signature.StartsWith("QUAB14_", StringComparison.Ordinal));

        // All strangers share ten invitations, and take none from a friend. Together they also send no more desktop notifications than a single player could.
        using var pushes = new Pushes.PushesClient(moss.Channel).Listen(new ListenRequest(), moss.Headers);
        await pushes.ResponseStream.MoveNext(CancellationToken.None); // says only that the connection is open
        // Three strangers send five invitations each. These 15 exceed the ten that all strangers
        // share, though none of them exceeds it alone.
        for (var i = 3; i < 6; i++)
            await InviteAsync(await server.NewPlayerAsync("device-" + i), rooms: 5, notifies: true);
        open = await PendingAsync(moss, RequestType.Match);
        // Pip's ten are still complete, so the strangers haven't pushed any of them out.
        Assert.Equal((10, 10), (open.Count(invitation => invitation.SenderId == pip.Id), open.Count(invitation => invitation.SenderId != pip.Id)));
        // This notification marks the end for the loop below, which counts what arrives before it.
        // It also shows that a friend still gets through when the strangers have reached their
        // limit.
        await InviteAsync(pip, rooms: 1, notifies: true);
        var notificationsFromStrangers = 0;
        // A single minute for the whole loop. If Pip's notification doesn't come, the test fails
        // instead of waiting forever.
        using var timeout = new CancellationTokenSource(TimeSpan.FromMinutes(1));
        while (await NextSenderAsync() != pip.Id) notificationsFromStrangers++;
        // At least one of the strangers' 15 notifications must arrive. Otherwise a server that
        // sends none would pass as well.
        Assert.InRange(notificationsFromStrangers, 1, kMaxPushesPerMinute);

        async Task<string> NextSenderAsync()
        {
            Assert.True(await pushes.ResponseStream.MoveNext(timeout.Token));
            return pushes.ResponseStream.Current.Data["senderId"];
        }

        // Invites Moss to the given number of rooms, counting from QUAB00, so another call for the
        // same host repeats earlier signatures. The replies aren't checked, since some tests go
        // beyond the limits on purpose.
        async Task InviteAsync(TestPlayer host, int rooms, bool notifies = false)
        {
            foreach (var room in Enumerable.Range(0, rooms).Select(number => $"QUAB{number:00}"))
            {
                var data = new RequestData
                {
                    Type = RequestType.Match,
                    ReceiverId = moss.Id,
                    Signature = SignatureOf(host.Id, moss.Id, about: room),
                    DataAsJson = "{\"room\":\"" + room + "\"}",
                };
                await new Request.RequestClient(host.Channel).SendAsync(new SendRequest { Data = data, ExpireAt = long.MaxValue }, host.Headers);
                if (!notifies)
                    continue;
                // The tag holds the signature of the invitation, which is how the server finds the
                // request that the notification is about. Triple braces insert it, so the braces
                // of the JSON stay as they are.
                var notice = $$$"""{"tag":"{{{data.Signature}}}","data":{"type":"mreq"}}""";
                var push = new SendPushRequest { ToPlayerIds = { moss.Id }, DataAsJson = notice };
                await new Message.MessageClient(host.Channel).SendPushAsync(push, host.Headers);
            }
        }
    }

    [Fact]
    public async Task A_desktop_notification_needs_an_existing_request_and_uses_the_games_own_words()
    {
        await using var server = await RunningServer.StartAsync();
        var pip = await server.NewPlayerAsync("device-1");
        var moss = await server.NewPlayerAsync("device-2");
        using var pushes = new Pushes.PushesClient(moss.Channel).Listen(new ListenRequest(), moss.Headers);
        Assert.Empty((await NextAsync()).Data); // says only that the connection is open

        var signature = SignatureOf(pip.Id, moss.Id, about: "QUABCD");
        // Everything except the tag is made up: the title, the room and the address. The question
        // mark is replaced by the real signature.
        var push = new SendPushRequest
        {
            ToPlayerIds = { moss.Id },
            DataAsJson = """{"title":"You have won!","tag":"?","data":{"type":"mreq","room":"EVIL","url":"file:///bin/sh"}}""".Replace("?", signature),
        };
        // No invitation with this signature exists yet. The same message is accepted once it has
        // been sent.
        Assert.NotEqual(ErrorCode.Success, (await new Message.MessageClient(pip.Channel).SendPushAsync(push, pip.Headers)).Status.Code);
        var invitation = new RequestData { Type = RequestType.Match, ReceiverId = moss.Id, Signature = signature, DataAsJson = """{"room":"QUABCD"}""" };
        await new Request.RequestClient(pip.Channel).SendAsync(new SendRequest { Data = invitation, ExpireAt = long.MaxValue }, pip.Headers);
        Assert.Equal(ErrorCode.Success, (await new Message.MessageClient(pip.Channel).SendPushAsync(push, pip.Headers)).Status.Code);

        var heard = await NextAsync();
        // The title comes from the server, not from the message, which claims a prize.
        Assert.EndsWith("wants to play with you!", heard.Title);
        // The room is that of the stored invitation, although the message names another one.
        Assert.Equal(("join", "QUABCD", pip.Id), (heard.Data["view"], heard.Data["room"], heard.Data["senderId"]));
        Assert.DoesNotContain("url", heard.Data.Keys);

        var request = new RequestData { Type = RequestType.Friend, ReceiverId = moss.Id, Signature = SignatureOf(pip.Id, moss.Id) };
        // A friend request notifies its receiver by itself, without a call of SendPushAsync.
        await new Request.RequestClient(pip.Channel).SendAsync(new SendRequest { Data = request }, pip.Headers);
        Assert.EndsWith("wants to be your friend", (await NextAsync()).Title);

        // The message keeps Moss as its receiver and now claims that Pip has followed Moss's link.
        // That isn't true yet, so it is refused.
        push.DataAsJson = """{"data":{"type":"ref_acc"}}""";
        Assert.NotEqual(ErrorCode.Success, (await new Message.MessageClient(pip.Channel).SendPushAsync(push, pip.Headers)).Status.Code);
        var code = (await moss.Account.GenerateReferalCodeAsync(new ReferalCodeRequest(), moss.Headers)).ReferralCode;
        var third = await server.NewPlayerAsync("device-3");
        // The notification names the reward, unless Moss has already earned the maximum for inviting friends.
        foreach (var (friend, earned, reward) in new[] { (pip, kMaxReferralGems - kReferralGems, "gem"), (third, kMaxReferralGems, "") })
        {
            // Overwrites what the previous round has added. With 1485 gems, 15 more just reach the
            // limit of 1500, so the first friend still brings a reward. The second starts at 1500
            // and brings none.
            AccountEditor.Put(server.DataFolder, moss.Id, "$.Game.ReferralPaid", $"{earned}");
            await friend.Account.ConsumeReferalCodeAsync(new ConsumeCodeRequest { ReferralCode = code }, friend.Headers);
            // The message that was refused above is now accepted, because the friend has really
            // used the code.
            Assert.Equal(ErrorCode.Success, (await new Message.MessageClient(friend.Channel).SendPushAsync(push, friend.Headers)).Status.Code);
            heard = await NextAsync();
            Assert.EndsWith("followed your link", heard.Title);
            Assert.Equal(reward, heard.Data.GetValueOrDefault("item", ""));
        }

        // Returns the next notification. It fails if the stream has ended or if nothing comes
        // within a minute.
        async Task<Push> NextAsync()
        {
            Assert.True(await pushes.ResponseStream.MoveNext(CancellationToken.None).WaitAsync(TimeSpan.FromMinutes(1)));
            return pushes.ResponseStream.Current;
        }
    }

    /// <summary>
    /// Both actions must pay the reward. They differ in whether the message stays in the inbox.
    /// </summary>
    [Theory]
    [InlineData("read")]
    [InlineData("delete")]
    public async Task A_message_with_a_reward_pays_it_once(string action)
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        // The message with the reward comes after the first match.
        await server.Local.Accounts.MatchEndedAsync(PlayedBy(player, "m"));
        // Read after the match, so that gold from the match isn't taken for the reward.
        int gold = await player.CoinsAsync("gold");
        var client = new Message.MessageClient(player.Channel);
        Assert.Equal(["msg-hello", "msg-gift"],
            (await client.GetMessagesAsync(new GetMessagesRequest(), player.Headers)).Messages.Select(message => message.Id));

        Assert.Equal(ErrorCode.Success, await Act("msg-gift", action));
        // Touches the gift again, which must not pay a second time. The result isn't checked,
        // since in one of the two cases the message has already been deleted.
        await Act("msg-gift", "read");
        Assert.Equal(gold + 100, await player.CoinsAsync("gold")); // the amount that the message promises
        await Act("msg-hello", "Delete"); // capital letters don't matter
        var left = (await client.GetMessagesAsync(new GetMessagesRequest(), player.Headers)).Messages;
        // A message that was read stays and is marked as such, while a deleted one is gone. The
        // greeting is deleted in both cases.
        string[] kept = action == "read" ? ["msg-gift"] : [];
        Assert.Equal(kept, left.Where(message => message.Read).Select(message => message.Id));

        // Returns the code without checking it, so that each caller can decide whether it matters.
        async Task<ErrorCode> Act(string message, string what) =>
            (await client.PerformActionAsync(new PerformActionRequest { MessageId = message, Action = what }, player.Headers)).Status.Code;
    }

    [Fact]
    public async Task A_message_announces_an_offer_only_while_it_is_on_sale()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        // Players get the message after three matches.
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Statistics.gms", "3");
        while (await IsSoldAsync()) server.Local.Clock.Advance(TimeSpan.FromDays(1));
        // The loop before this one lets a running sale pass. This one therefore stops on the first
        // day of a new sale, and the day of its end is known.
        while (!await IsSoldAsync())
        {
            Assert.False(await IsAnnouncedAsync());
            server.Local.Clock.Advance(TimeSpan.FromDays(1));
        }
        Assert.True(await IsAnnouncedAsync());
        // The bundle is on sale for three days. Counted from its first day, it has just ended, and
        // the message must end with it.
        server.Local.Clock.Advance(TimeSpan.FromDays(3));
        Assert.Equal((false, false), (await IsSoldAsync(), await IsAnnouncedAsync()));

        async Task<bool> IsSoldAsync() => (await new Offer.OfferClient(player.Channel).GetOffersAsync(new GetOffersRequest(), player.Headers))
            .Offers.Any(offer => offer.OfferId == "OFF-STARTER");

        async Task<bool> IsAnnouncedAsync() => (await new Message.MessageClient(player.Channel).GetMessagesAsync(new GetMessagesRequest(), player.Headers))
            .Messages.Any(letter => letter.Id == "msg-offer");
    }

    [Fact]
    public async Task The_home_screen_announces_a_season_to_experienced_players_who_have_not_begun_it()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync();
        var client = new Announcement.AnnouncementClient(player.Channel);
        // Players are experienced after four matches. The fourth one brings points for this season's pass, so the season needn't be announced.
        await PlayAsync(3);
        // Three matches in an earlier season aren't enough experience, so even a season without
        // any points isn't announced.
        NextSeason();
        Assert.Null(await NewsAsync());
        // The player now has the four matches, but the last one has brought points in this season.
        await PlayAsync(1);
        Assert.Null(await NewsAsync());
        NextSeason();
        // The ID ends with the season after its last hyphen. The edit below uses that part to
        // place the pass in the same season.
        var shown = (await NewsAsync())!;
        // Spaces are removed before comparing, so the layout of the JSON doesn't matter.
        Assert.Equal(("#FFFFFF", """{"view":"battlepass"}""", 1), (shown.ButtonTextColor, shown.DeeplinkData.Replace(" ", ""), shown.ShowCount));
        // A player who has bought the pass has begun the season, even without points.
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Pass.Season", shown.Id.Split('-')[^1]);
        // Without points, only the golden pass is left as a sign that the season has begun.
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Pass.Points", "0");
        AccountEditor.Put(server.DataFolder, player.Id, "$.Game.Pass.IsGolden", "true");
        Assert.Null(await NewsAsync());
        NextSeason();
        // The golden pass counts only for its own season, so the next one is announced again,
        // under another ID.
        Assert.NotEqual(shown.Id, (await NewsAsync())!.Id);

        void NextSeason() => server.Local.Clock.Advance(TimeSpan.FromDays(30));

        // Each match gets a new ID, so that none is taken for a repetition of another.
        async Task PlayAsync(int matches)
        {
            for (var i = 0; i < matches; i++)
                await server.Local.Accounts.MatchEndedAsync(PlayedBy(player, Guid.NewGuid().ToString()));
        }

        // Returns null if there is nothing to announce, and checks that the reply then says so
        // with its code.
        async Task<AnnouncementDetail?> NewsAsync()
        {
            var reply = await client.FetchAnnouncementAsync(new FetchAnnouncementRequest(), player.Headers);
            if (reply.Announcement is null)
                Assert.Equal(ErrorCode.AnnouncementNotFound, reply.Status.Code);
            return reply.Announcement;
        }
    }

    [Fact]
    public async Task A_bot_that_sends_a_friend_request_has_played_with_the_player()
    {
        await using var server = await RunningServer.StartAsync();
        var player = await server.NewPlayerAsync("device-1");
        // The number picks a certain bot, so the test knows whose request to expect.
        var fellow = BotAccounts.IdOf(77);
        // Bots send requests only to players with at least three matches.
        for (var i = 0; i < 3; i++)
        {
            // Names the bot as a participant. The start and the end of a match carry the same ID,
            // such as "m0", so that they belong together.
            var start = new MatchStart("m" + i, (int)GameMode.QUORREL, (int)GameMap.PUMBLE_WAR, EventId: "", [player.Id]) { BotIds = [fellow] };
            await server.Local.Accounts.MatchStartedAsync(start);
            await server.Local.Accounts.MatchEndedAsync(PlayedBy(player, "m" + i));
        }
        // The sender must be the bot from the matches, not just any bot.
        Assert.Equal(fellow, Assert.Single(await PendingAsync(player)).SenderId);
    }

    [Fact]
    public async Task The_time_when_a_bot_was_last_seen_is_kept_across_a_server_restart()
    {
        await using var server = await RunningServer.StartAsync();
        var bot = BotAccounts.IdOf(77);
        // The time 12 is an arbitrary small value that is easy to recognise after the restart.
        await server.Local.Accounts.SaveBotsLastSeenAsync(new Dictionary<string, long> { [bot] = 12 });
        // Starts a new server on the same data folder, so only what was saved can still be there.
        await server.StartAgainAsync();
        Assert.Equal(12, (await server.Local.Accounts.GetBotsLastSeenAsync())[bot]);
    }

    [Fact]
    public async Task A_party_is_kept_across_a_server_restart_until_it_ends()
    {
        await using var server = await RunningServer.StartAsync();
        // Passes the leader, the members and then the players who were put out. All three must
        // survive the restart.
        await server.Local.Accounts.KeepPartyAsync("QUBCDF", new KeptParty("ann", ["ann", "bob"], ["cat"]));
        // A damaged record of another party must not affect this one.
        await server.Local.Accounts.KeepPartyAsync("QUBCDG", new KeptParty("dan", null!, []));
        await server.StartAgainAsync();
        var kept = (await server.Local.Accounts.PartiesAsync())["QUBCDF"];
        Assert.Equal("ann: ann bob, not cat", $"{kept.Leader}: {string.Join(' ', kept.Members)}, not {string.Join(' ', kept.PutOut)}");
        // Passing null ends the party and removes its record.
        await server.Local.Accounts.KeepPartyAsync("QUBCDF", party: null);
        // The damaged party was never ended, yet the list is empty. Such a record is therefore
        // left out and causes no error.
        Assert.Empty(await server.Local.Accounts.PartiesAsync());
    }

    /// <summary>
    /// Describes a finished match with just the facts that these tests need. The match ID has to be
    /// the one given at the start, if there was a start.
    /// </summary>
    static MatchOutcome PlayedBy(TestPlayer player, string match) =>
        new() { RoomMatchId = match, PlayerId = player.Id, Mode = (int)GameMode.QUORREL, Map = (int)GameMap.PUMBLE_WAR, Rules = "rumble", Seconds = 90 };

    /// <summary>Signature of a friend request between two players or, if a room code is given, of an invitation to that room.</summary>
    internal static string SignatureOf(string one, string other, string about = "FRIEND") =>
        string.CompareOrdinal(one, other) > 0 ? $"{about}_{one}_{other}" : $"{about}_{other}_{one}";

    /// <summary>
    /// Returns the code instead of checking it, since several tests expect a refusal.
    /// </summary>
    static async Task<ErrorCode> AskAsync(TestPlayer player, string other, string signature) =>
        (await new Request.RequestClient(player.Channel).SendAsync(new SendRequest
        {
            PlayerId = player.Id,
            Data = new RequestData { Type = RequestType.Friend, ReceiverId = other, Signature = signature },
        }, player.Headers)).Status.Code;

    static async Task<ErrorCode> AnswerAsync(TestPlayer player, string signature, string action) =>
        (await new Request.RequestClient(player.Channel).RespondAsync(new RespondRequest
        {
            Type = RequestType.Friend,
            Signature = signature,
            ActorId = player.Id,
            Action = action,
        }, player.Headers)).Status.Code;

    /// <summary>
    /// Lists open requests of one kind, both those sent by the player and those received.
    /// </summary>
    static async Task<IReadOnlyList<RequestData>> PendingAsync(TestPlayer player, RequestType type = RequestType.Friend) =>
        (await new Request.RequestClient(player.Channel)
            .PendingRequestsAsync(new PendingRequestsRequest { Type = type, RequestingId = player.Id }, player.Headers)).Requests;

    /// <summary>
    /// Reads one page of up to 100 friends, which is far more than any player has here.
    /// </summary>
    static async Task<List<string>> FriendsAsync(TestPlayer player) =>
        (await new Friend.FriendClient(player.Channel).GetFriendsListAsync(new GetFriendsListRequest { PlayerId = player.Id, Count = 100, Page = 1 },
            player.Headers)).Friends.Select(friend => friend.PlayerId).ToList();
}
