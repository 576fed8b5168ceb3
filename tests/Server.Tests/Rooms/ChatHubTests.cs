using Protocol;
using Protocol.Rooms;

namespace Server.Tests.Rooms;

/// <summary>
/// Tests of the chat and of the status that friends see of each other. A <see cref="ChatUser"/> records "C-ST player status text" when it receives a friend's
/// status, "C-PM sender message" for a private message, and "channel number text sender" for a message in a channel.
/// </summary>
/// <remarks>A status is 0 for offline, 1 on the home screen, 2 in a lobby, 5 in a match.</remarks>
public class ChatHubTests
{
    [Fact]
    public async Task Friends_see_who_is_there_and_write_to_each_other()
    {
        await using var rooms = new TestRooms(speed: 1);
        ChatUser ann = await ChatUser.SignInAsync(rooms, "Ann", status: 2);
        ann.Follow(TestAccounts.IdOf("Bob"));
        ChatUser bob = await ChatUser.SignInAsync(rooms, "Bob", status: 5, text: "{room}");
        await ann.Until("C-ST idbob 5 {room}");

        bob.SendTo(TestAccounts.IdOf("Ann"), new KeyValues().PutUtf("sid", "somebody else").PutLong("ts", 9));
        await ann.Until("C-PM idbob {sid: \"idbob\", ts: 9}");

        // A stranger may send Ann a friend request, but neither ask what she is doing nor show a text on her screen.
        const int kFriendRequest = 1;
        ChatUser dan = await ChatUser.SignInAsync(rooms, "Dan", status: 2);
        dan.SendTo(TestAccounts.IdOf("Ann"), new KeyValues().PutInt("mtype", ChatCommands.ASKS_STATUS));
        // A modified client may send the type as another kind of number.
        dan.SendTo(TestAccounts.IdOf("Ann"), new KeyValues().PutDouble("mtype", ChatCommands.ASKS_STATUS));
        dan.SendTo(TestAccounts.IdOf("Ann"), new KeyValues().PutInt("mtype", ChatCommands.INVITES));
        dan.SendTo(TestAccounts.IdOf("Ann"), new KeyValues().PutInt("mtype", kFriendRequest));
        await ann.Until(heard => heard.StartsWith("C-PM iddan", StringComparison.Ordinal));
        Assert.Equal(["C-PM iddan {mtype: 1, sid: \"iddan\"}"], ann.Heard.Where(h => h.StartsWith("C-PM iddan", StringComparison.Ordinal)));

        // The server gives all of Dan's friend requests the same signature. Ann receives at most 20 messages per minute from strangers. Messages from
        // friends don't count.
        for (int i = 0; i < 50; i++)
        {
            KeyValues request = new KeyValues().PutInt("mtype", kFriendRequest).PutDouble("type", 1).PutUtf("sig", "FRIEND_" + i).PutLong("expiry", 1);
            dan.SendTo(TestAccounts.IdOf("Ann"), request);
        }
        // When Dan has joined a channel, the server has handled all his requests. So Bob's message reaches Ann after the last of them.
        dan.Join("QZ");
        await dan.Until("joined QZ");
        bob.SendTo(TestAccounts.IdOf("Ann"), new KeyValues().PutLong("ts", 10));
        await ann.Until("C-PM idbob {ts: 10, sid: \"idbob\"}");
        var asked = ann.Heard.FindAll(heard => heard.StartsWith("C-PM iddan", StringComparison.Ordinal));
        Assert.Equal(20, asked.Count);
        // The first is the request from above, which had no signature.
        Assert.Single(asked.Skip(1).Distinct(), "C-PM iddan {mtype: 1, type: 1, sig: \"FRIEND_iddan_idann\", expiry: 0, sid: \"iddan\"}");

        // Bob signs in on another device. His friends see him as offline only when that device is disconnected, too.
        ChatUser again = await ChatUser.SignInAsync(rooms, "Bob", status: 2);
        await ann.Until("C-ST idbob 2 ");
        Assert.DoesNotContain(ann.Heard, h => h.StartsWith("C-ST idbob 0", StringComparison.Ordinal));
        again.Client.Cut();
        await ann.Until("C-ST idbob 0 ");
    }

    [Theory]
    [InlineData("Ann", "Bob")]
    [InlineData("Bob", "Ann")]
    public async Task Former_friends_no_longer_receive_messages_from_each_other(string first, string second)
    {
        await using var rooms = new TestRooms(speed: 1);
        Dictionary<string, ChatUser> users = [];
        foreach (string name in (string[])["Ann", "Bob"]) users[name] = await ChatUser.SignInAsync(rooms, name, status: 2);
        users[first].Follow(TestAccounts.IdOf(second));
        await users[first].Until($"C-ST {TestAccounts.IdOf(second)} 2 ");
        // The account service answers an older request for the player's friends only after the newer one. The older response still contains the former friend.
        var slow = new TaskCompletionSource();
        rooms.Accounts.Slow = slow;
        users[first].Join("DE");
        // Slow becomes null when the account service begins to work on the older request.
        while (Volatile.Read(ref rooms.Accounts.Slow) is not null) await rooms.Time.PassCheckInterval();
        rooms.Accounts.Part(first, second);
        await users[first].Until($"C-ST {TestAccounts.IdOf(second)} 0 ");
        slow.SetResult();
        await users[first].Until("joined DE");
        users["Ann"].SendTo(TestAccounts.IdOf("Bob"), new KeyValues());
        // By the time both have joined these channels, the message would have arrived.
        foreach (string channel in (string[])["global", "QZ"])
        {
            foreach (ChatUser user in users.Values)
            {
                user.Join(channel);
                await user.Until("joined " + channel);
            }
        }
        Assert.DoesNotContain(users["Bob"].Heard, heard => heard.StartsWith(ChatCommands.PRIVATE, StringComparison.Ordinal));
    }

    [Fact]
    public async Task A_player_who_unfollows_a_friend_and_leaves_a_channel_receives_nothing_more_from_them()
    {
        await using var rooms = new TestRooms(speed: 1);
        ChatUser ann = await ChatUser.SignInAsync(rooms, "Ann", status: 2), cleo = await ChatUser.SignInAsync(rooms, "Cleo", status: 2);
        ChatUser bob = await ChatUser.SignInAsync(rooms, "Bob", status: 2);
        string[] friend = [TestAccounts.IdOf("Bob")];
        foreach (ChatUser user in new[] { ann, cleo, bob })
        {
            user.Follow(friend);
            user.Join("global");
            user.Join("QZ");
            await user.Until("joined QZ");
        }
        ann.Client.SendToZone(ChatCommands.UNFOLLOW, new KeyValues().PutTexts("ids", friend));
        ann.Client.SendToZone(ChatCommands.LEAVE, new KeyValues().PutTexts("chs", ["global"]));
        // When Cleo's status arrives, the server has handled all earlier requests.
        ann.Follow(TestAccounts.IdOf("Cleo"));
        await ann.Until("C-ST idcleo 2 ");

        bob.Client.SendToZone(ChatCommands.STATUS, new KeyValues().PutInt("sts", 5));
        await cleo.Until("C-ST idbob 5 ");
        bob.Say("global", "Anybody?", key: 1);
        await cleo.Until("global 1 Anybody? idbob");
        bob.Say("QZ", "Here", key: 2);
        await ann.Until("QZ 1 Here idbob");
        Assert.DoesNotContain(ann.Heard, heard => heard is "C-ST idbob 5 " or "global 1 Anybody? idbob");
    }

    [Fact]
    public async Task Bots_who_are_friends_accept_invitations_and_are_available_again_afterwards()
    {
        await using RunningServer server = await RunningServer.StartAsync(speed: 50);
        TestPlayer player = await server.NewPlayerAsync("1");
        ScriptedPlayer me = await ScriptedPlayer.EnterAsync(
            player.Profile.ShortId, server.Local.RoomPort, server.Local.Certificate.Thumbprint, player.Token, server.Time);
        ChatUser chat = await ChatUser.SignInAsync(server, player.Token);
        var list = await new Api.Friend.FriendClient(player.Channel).GetFriendsListAsync(new() { GameId = "zun", PlayerId = player.Id }, player.Headers);
        string[] friends = [.. list.Friends.Select(friend => friend.PlayerId)];
        chat.Follow(friends);
        for (int times = 1; times <= 2; times++)
        {
            chat.Heard.Clear();
            me.HostGame(eventId: "QVTDM");
            await me.Until(() => me.State is not null && me.Settings.code.Length > 0, "hosting");
            string guest = await InviteUntilOneComes(me.Settings.code);
            await me.Until(() => me.State.FindAll(Types.PLAYER).Count > 1, "in company");
            me.LeaveRoom();
            await chat.Until($"C-ST {guest} 1 ");
        }

        // Some friends may be in a match at first, so they are asked again. Returns the ID of the first one who comes.
        async Task<string> InviteUntilOneComes(string code)
        {
            for (int asked = 0; asked < 40; asked++)
            {
                foreach (string friend in friends)
                {
                    KeyValues invitation = new KeyValues().PutInt("mtype", ChatCommands.ASKS_TO_PLAY).PutUtf("sig", "")
                        .PutUtf("json", $$"""{"room":"{{code}}"}""");
                    chat.SendTo(friend, invitation);
                }
                for (int looks = 0; looks < 40; looks++)
                {
                    await server.Time.PassCheckInterval();
                    chat.Client.ProcessEvents();
                    string? arrival = chat.Heard.Find(
                        heard => heard.StartsWith("C-ST", StringComparison.Ordinal) && heard.Contains(code, StringComparison.Ordinal));
                    if (arrival is not null) return arrival.Split(' ')[1];
                }
            }
            throw new TimeoutException("nobody ever comes");
        }
    }

    [Fact]
    public async Task A_repeated_request_is_answered_once_and_a_banned_player_is_disconnected()
    {
        await using var rooms = new TestRooms(speed: 1);
        ChatUser ann = await ChatUser.SignInAsync(rooms, "Ann", status: 2);
        await ChatUser.SignInAsync(rooms, "Bob", status: 5);
        ann.Follow(Enumerable.Repeat(TestAccounts.IdOf("Bob"), 1000));
        ann.Client.SendToZone(ChatCommands.JOIN, new KeyValues().PutObjects("chs", Enumerable.Repeat(new KeyValues().PutUtf("ch", "global"), 1000)));
        ann.Join("QZ");
        await ann.Until("joined QZ");
        Assert.Single(ann.Heard, "joined global");
        Assert.Single(ann.Heard, "C-ST idbob 5 ");

        rooms.Accounts.Banned.Add(TestAccounts.IdOf("Ann"));
        ann.Say("global", "Here I am", key: 1);
        for (int i = 0; i < 2000 && ann.Client.IsConnected; i++) await Task.Delay(5);
        Assert.False(ann.Client.IsConnected);
    }

    [Fact]
    public async Task Chat_messages_arrive_once_and_in_order_even_after_a_restart_of_the_server()
    {
        await using RunningServer server = await RunningServer.StartAsync(speed: 50);
        TestPlayer[] players = [await server.NewPlayerAsync("1"), await server.NewPlayerAsync("2"), await server.NewPlayerAsync("3")];
        ChatUser[] users = await SignIn();
        for (int line = 0; line < 30; line++) await SayAndHear(line);
        await server.StartAgainAsync();
        users = await SignIn();
        // The last messages are sent again, as by clients that don't know whether they have arrived.
        for (int line = 15; line < 30; line++) Say(line);
        for (int line = 30; line < 60; line++) await SayAndHear(line);

        ChatUser late = await ChatUser.SignInAsync(server, players[0].Token);
        late.Join("global");
        await late.Until(Heard(59));
        Assert.Equal(Enumerable.Range(0, 60).Select(Heard), late.Heard.Where(h => h.StartsWith("global", StringComparison.Ordinal)));

        // Messages that the account service has deleted to make room for others are gone here too, although the channel was open all the time.
        for (int i = 0; i < 100; i++)
            await server.Local.Accounts.KeepAsync($"elsewhere {i % 4}", new KeyValues().PutUtf("msg", new string('x', 200)), players[0].Id);
        // 20 of the 60 messages are by the player who has written so much elsewhere. Of these, all but the last may be deleted.
        int left = (await server.Local.Accounts.LinesOfAsync("global")).Count;
        Assert.InRange(left, 41, 59);
        ChatUser later = await ChatUser.SignInAsync(server, players[1].Token);
        later.Join("global");
        await later.Until(Heard(59));
        Assert.Equal(left, later.Heard.Count(h => h.StartsWith("global", StringComparison.Ordinal)));

        // The players take turns. The lines are counted from 0, but the messages of a channel from 1.
        void Say(int line) => users[line % 3].Say("global", $"line {line}", key: line + 1);

        string Heard(int line) => $"global {line + 1} line {line} {players[line % 3].Id}";

        async Task SayAndHear(int line)
        {
            Say(line);
            await users[line % 3].Until(Heard(line));
        }

        async Task<ChatUser[]> SignIn()
        {
            var signedIn = new List<ChatUser>();
            foreach (TestPlayer player in players) signedIn.Add(await ChatUser.SignInAsync(server, player.Token));
            foreach (ChatUser user in signedIn) user.Join("global");
            foreach (ChatUser user in signedIn) await user.Until("joined global");
            return [.. signedIn];
        }
    }

    [Fact]
    public async Task A_friends_channel_is_for_two_and_ends_with_the_friendship()
    {
        await using RunningServer server = await RunningServer.StartAsync(speed: 50);
        TestPlayer[] players = [await server.NewPlayerAsync("1"), await server.NewPlayerAsync("2"), await server.NewPlayerAsync("3")];
        ChatUser[] users = await Task.WhenAll(players.Select(player => ChatUser.SignInAsync(server, player.Token, status: 2, text: "{room}")));
        foreach (ChatUser user in users) user.Follow(players.Select(player => player.Id));
        var list = await new Api.Friend.FriendClient(players[0].Channel)
            .GetFriendsListAsync(new() { GameId = "zun", PlayerId = players[0].Id }, players[0].Headers);
        string bot = list.Friends[0].PlayerId;
        // The first two players aren't friends yet.
        string channel = ChannelOf(players[0].Id, players[1].Id);
        users[0].Join(channel);
        string channelWithBot = ChannelOf(players[0].Id, bot);
        users[0].Join(channelWithBot);
        await users[0].Until("joined " + channelWithBot);
        Assert.DoesNotContain("joined " + channel, users[0].Heard);
        for (int said = 1; said <= 2; said++)
        {
            users[0].Say(channelWithBot, "Hi", key: said);
            // Every second message in the channel is an answer.
            string begin = $"{channelWithBot} {2 * said} ";
            await users[0].Until(heard => heard.StartsWith(begin, StringComparison.Ordinal) && heard.EndsWith(bot, StringComparison.Ordinal), "an answer");
        }
        // Answers of bots take up space as well, so they are stored on behalf of the player who made the bots talk.
        using (var store = new AccountStore(server.DataFolder))
            Assert.Equal([players[0].Id], store.Run(open => open.Query("SELECT DISTINCT sender FROM chat_lines", row => row.GetString(0))));

        string[] pair = [players[0].Id, players[1].Id];
        string signature = $"FRIEND_{pair.Max(StringComparer.Ordinal)}_{pair.Min(StringComparer.Ordinal)}";
        await new Api.Request.RequestClient(players[0].Channel).SendAsync(new()
        {
            GameId = "zun",
            PlayerId = players[0].Id,
            Data = new() { GameId = "zun", Type = Api.RequestType.Friend, SenderId = players[0].Id, ReceiverId = players[1].Id, Signature = signature },
        }, players[0].Headers);
        await new Api.Request.RequestClient(players[1].Channel).RespondAsync(
            new() { GameId = "zun", Type = Api.RequestType.Friend, ActorId = players[1].Id, Signature = signature, Action = "accept" }, players[1].Headers);
        await users[1].Until($"C-ST {players[0].Id} 2 {{room}}");
        foreach (ChatUser user in users) user.Join(channel);
        await users[0].Until("joined " + channel);
        await users[1].Until("joined " + channel);
        users[2].Say(channel, "Me too", key: 1);
        // The server puts the text into one line, and cuts piles of accents and long messages.
        users[0].Say(channel, "<b>Hi</b>\n\u202Eyou" + new string('\u0301', 50) + new string('x', 900), key: 2);
        await users[1].Until(heard => heard.StartsWith(channel + " 1 <b>Hi</b> you\u0301\u0301\u0301xx", StringComparison.Ordinal) && heard.Length < 400);

        await new Api.Friend.FriendClient(players[1].Channel).BlockFriendAsync(new() { FriendId = players[0].Id }, players[1].Headers);
        await users[1].Until($"C-ST {players[0].Id} 0 ");
        await users[0].Until($"C-ST {players[1].Id} 0 ");

        // Neither their own channel nor private messages connect the two any more.
        users[0].Say(channel, "Still there?", key: 3);
        users[0].SendTo(players[1].Id, new KeyValues());
        users[1].SendTo(players[0].Id, new KeyValues());

        // In a public channel, players don't see the messages of players whom they have blocked.
        users[0].Join("global");
        users[1].Join("global");
        await users[1].Until("joined global");
        users[0].Say("global", "Hello?", key: 4);
        await users[0].Until($"global 1 Hello? {players[0].Id}");

        // When this message arrives, all the others would have arrived, too.
        users[1].Say("global", "Quiet here", key: 5);
        await users[1].Until($"global 2 Quiet here {players[1].Id}");
        Assert.DoesNotContain(users[1].Heard, heard => heard.Contains("Still", StringComparison.Ordinal) || heard.Contains("Hello", StringComparison.Ordinal));
        Assert.DoesNotContain(users[0].Heard.Concat(users[1].Heard), heard => heard.StartsWith(ChatCommands.PRIVATE, StringComparison.Ordinal));

        // A client isn't told when a stranger blocks or unblocks its player.
        var friends = new Api.Friend.FriendClient(players[0].Channel);
        await friends.RemoveFriendAsync(new() { FriendId = players[2].Id }, players[0].Headers);
        await friends.BlockFriendAsync(new() { FriendId = players[2].Id }, players[0].Headers);
        await friends.UnblockFriendAsync(new() { FriendId = players[2].Id }, players[0].Headers);
        users[2].Join("global");
        await users[2].Until("joined global");
        Assert.DoesNotContain(users[2].Heard, heard =>
            heard.Contains(ChatCommands.FRIENDS_END, StringComparison.Ordinal) || heard.Split(' ')[0] is ChatCommands.STATUS or ChatCommands.TIES);

        static string ChannelOf(params string[] friends) => string.Join('_', friends.Order(StringComparer.Ordinal)) + ChatCommands.FRIENDS_END;
    }

    [Fact]
    public async Task Requests_that_the_account_service_fails_to_answer_are_repeated_but_not_at_every_step()
    {
        await using var rooms = new TestRooms(speed: 20);
        rooms.Accounts.IsBusy = true;
        await ChatUser.SignInAsync(rooms, "Ann", status: 2);
        ScriptedPlayer bob = await rooms.SignInAsync("Bob");
        // Makes the server ask for Bob's account again.
        bob.TellOfRecord();
        await rooms.Seconds(10);
        Assert.InRange(rooms.Accounts.Finds, 1, 20);
        rooms.Accounts.IsBusy = false;
        int finds = rooms.Accounts.Finds;
        int gatherings = rooms.Accounts.Gatherings;
        await bob.Until(() => rooms.Accounts.Finds > finds, "his record");
        await bob.Until(() => rooms.Accounts.Gatherings > gatherings, "the bots");
    }

    [Fact]
    public async Task Status_messages_to_friends_are_charged_to_the_player_whom_they_are_about()
    {
        await using var rooms = new TestRooms(speed: 1);
        // There are so many friends that a delay of one of them on a busy machine doesn't matter.
        string[] friends = ["Bob", "Cleo", "Dan", "Eve", "Finn", "Gus", "Hal", "Ida"];
        rooms.Accounts.Friends = ["Ann", .. friends];
        ChatUser ann = await ChatUser.SignInAsync(rooms, "Ann", status: 2);
        foreach (string name in friends)
        {
            ChatUser friend = await ChatUser.SignInAsync(rooms, name, status: 2);
            friend.Follow(TestAccounts.IdOf("Ann"));
            await friend.Until("C-ST idann 2 ");
        }
        rooms.Time.Hold();
        ann.Client.SendToZone(ChatCommands.STATUS, new KeyValues().PutInt("sts", 5).PutUtf("txt", new string('x', 1000)));
        // Pings cost each player the same, and Ann's own message is paid by then. What she owes beyond that is for the messages to her friends.
        rooms.Server.Pass(TimeSpan.FromMinutes(1), timeout: TimeSpan.FromSeconds(20));
        Assert.True(Owes("Ann") > friends.Min(Owes) + TimeSpan.FromMilliseconds(10));

        TimeSpan Owes(string name) => rooms.Server.World.Bills.Of(TestAccounts.IdOf(name)).PaidAt - rooms.Clock.Steady;
    }
}
