using System.Text.RegularExpressions;
using Api;
using Protocol;
using Protocol.Rooms;

namespace Server.Tests.Rooms;

/// <summary>Tests what players receive in the chat from friends, strangers and bots.</summary>
public sealed partial class ChatJournalTests
{
    /// <summary>The channel of a country, in which only Fern reads and writes.</summary>
    const string kFernsChannel = "QZ";

    /// <summary>Type of the private message that announces a friend request.</summary>
    const int kFriendRequest = 1;

    static readonly TimeSpan sTimeout = TimeSpan.FromSeconds(20);

    readonly Dictionary<string, ChatUser> mUsers = [];
    readonly Dictionary<string, TestPlayer> mPlayers = [];
    readonly List<string> mHeard = [];
    readonly Journal mJournal = new("chat");
    RunningServer mServer = null!;
    string mFriendsChannel = "";
    long mLastMessageKey;

    [Fact]
    public async Task Friends_and_a_stranger_receive_the_recorded_chat_messages()
    {
        await using RunningServer server = await RunningServer.StartAsync();
        mServer = server;
        server.Time.Hold();
        foreach (string name in (string[])["Pip", "Moss", "Fern"]) mPlayers[name] = await server.NewPlayerAsync(name);
        mFriendsChannel = string.Join('_', new[] { IdOf("Pip"), IdOf("Moss") }.Order(StringComparer.Ordinal)) + ChatCommands.FRIENDS_END;
        // The second time, the channels already contain messages.
        for (int time = 1; time <= 2; time++)
        {
            foreach (string name in mPlayers.Keys) await Step($"{name} comes", () => ComeAsync(name));
            await Step("Pip and Moss become friends", BefriendAsync);
            await Step("Moss waits in a room", () => Send("Moss", ChatCommands.STATUS, new KeyValues().PutInt("sts", 2).PutUtf("txt", "this way")));
            foreach (string from in (string[])["Pip", "Fern"])
                await Step($"{from} sends Moss each kind of message", () => TellEachKind(from, "Moss"));
            foreach (string name in mPlayers.Keys) await Step($"{name} reads what all say", () => Read(name, ChatCommands.GLOBAL));
            foreach (string text in (string[])["Hello!", "", "What a shit day"])
                await Step($"Fern says '{text}'", () => Say("Fern", ChatCommands.GLOBAL, text));
            await Step("Moss reads no longer", () => Send("Moss", ChatCommands.LEAVE, new KeyValues().PutTexts("chs", [ChatCommands.GLOBAL])));
            await Step("Pip answers", () => Say("Pip", ChatCommands.GLOBAL, "Hello Fern"));
            await Step("Moss reads again", () => Read("Moss", ChatCommands.GLOBAL));
            foreach (string name in mPlayers.Keys) await Step($"{name} opens the friends' own page", () => Read(name, mFriendsChannel));
            foreach (string name in mPlayers.Keys) await Step($"{name} says something there", () => Say(name, mFriendsChannel, $"{name} was here"));
            await Step("Pip turns to something else", () => Send("Pip", ChatCommands.LEAVE, new KeyValues().PutTexts("chs", [mFriendsChannel])));
            await Step("Pip blocks Fern", () => FriendsOf("Pip").BlockFriendAsync(new() { FriendId = IdOf("Fern") }, mPlayers["Pip"].Headers).ResponseAsync);
            await Step("Fern wonders", () => Say("Fern", ChatCommands.GLOBAL, "Anybody?"));
            await Step("Fern tells Pip", () => Tell("Fern", "Pip", kFriendRequest));
            await Step("Pip forgives Fern",
                () => FriendsOf("Pip").UnblockFriendAsync(new() { FriendId = IdOf("Fern") }, mPlayers["Pip"].Headers).ResponseAsync);
            await Step("Fern tries again", () => Say("Fern", ChatCommands.GLOBAL, "Pip?"));
            await Step("Moss goes", () => Go("Moss"));
            await Step("Pip comes anew", () => ComeAsync("Pip"));
            await Step("Moss is back", () => ComeAsync("Moss"));
            await Step("Pip parts with Moss",
                () => FriendsOf("Pip").RemoveFriendAsync(new() { FriendId = IdOf("Moss") }, mPlayers["Pip"].Headers).ResponseAsync);
            await Step("Moss plays", () => Send("Moss", ChatCommands.STATUS, new KeyValues().PutInt("sts", 5)));
            await Step("Fern finds a place of his own", () => Read("Fern", kFernsChannel));
            await Step("Fern can't stop talking", Chatter);
            foreach (string name in mPlayers.Keys) await Step($"{name} goes", () => Go(name));
        }
        mJournal.Close();
    }

    string IdOf(string name) => mPlayers[name].Id;

    /// <summary>Returns a client of the friend service that uses this player's connection.</summary>
    Friend.FriendClient FriendsOf(string name) => new(mPlayers[name].Channel);

    /// <summary>Runs a step of the test, and records what the users receive from it.</summary>
    async Task Step(string step, Func<Task> deed)
    {
        await deed();
        Pass(1);
        mJournal.Note(step, mHeard.Distinct().Order(StringComparer.Ordinal));
        mHeard.Clear();
    }

    void Pass(int seconds)
    {
        mServer.Local.Pass(TimeSpan.FromSeconds(seconds), sTimeout);
        foreach (ChatUser user in mUsers.Values) user.Client.ProcessEvents();
    }

    async Task ComeAsync(string name)
    {
        ChatUser user = await ChatUser.SignInAsync(mServer, mPlayers[name].Token, status: 1);
        mUsers[name] = user;
        user.Client.ExtensionResponse += (command, data) =>
        {
            if (command.StartsWith("C-", StringComparison.Ordinal)) mHeard.Add($"{name} hears {command} {Plain(data)}");
        };
        user.Follow(mPlayers.Values.Select(player => player.Id));
    }

    Task Go(string name)
    {
        mUsers.Remove(name, out ChatUser? user);
        user!.Client.Cut();
        return Task.CompletedTask;
    }

    Task Send(string name, string command, KeyValues data)
    {
        mUsers[name].Client.SendToZone(command, data);
        return Task.CompletedTask;
    }

    Task Tell(string name, string other, int kind) => Send(name, ChatCommands.PRIVATE,
        new KeyValues().PutUtf("id", IdOf(other)).PutObject("msg", new KeyValues().PutInt(ChatCommands.MESSAGE_TYPE, kind)));

    async Task TellEachKind(string name, string other)
    {
        for (int kind = 1; kind <= 11; kind++) await Tell(name, other, kind);
    }

    Task Read(string name, string channel)
    {
        mUsers[name].Join(channel);
        return Task.CompletedTask;
    }

    Task Say(string name, string channel, string text)
    {
        mLastMessageKey++;
        mUsers[name].Say(channel, text, mLastMessageKey);
        return Task.CompletedTask;
    }

    async Task Chatter()
    {
        for (int line = 1; line <= 25; line++)
        {
            await Say("Fern", kFernsChannel, $"{line}");
            // Lets the server handle each message before the next one is sent.
            Pass(seconds: 0);
        }
    }

    async Task BefriendAsync()
    {
        await RequestFriendshipAsync(mPlayers["Pip"], IdOf("Moss"));
        await RequestFriendshipAsync(mPlayers["Moss"], IdOf("Pip"));
    }

    static async Task RequestFriendshipAsync(TestPlayer sender, string receiverId)
    {
        string[] ids = [.. new[] { sender.Id, receiverId }.OrderDescending(StringComparer.Ordinal)];
        await new Request.RequestClient(sender.Channel).SendAsync(
            new() { Data = new() { Type = RequestType.Friend, ReceiverId = receiverId, Signature = $"FRIEND_{ids[0]}_{ids[1]}" } }, sender.Headers);
    }

    [Fact]
    public async Task Bots_accept_friend_requests_come_online_and_invite_the_player_to_their_rooms()
    {
        await using RunningServer server = await RunningServer.StartAsync();
        mServer = server;
        TestPlayer pip = await server.NewPlayerAsync("Pip");
        mPlayers["Pip"] = pip;
        server.Time.Hold();
        await ComeAsync("Pip");
        Pass(1);
        ScriptedPlayer player = await ScriptedPlayer.EnterAsync(
            pip.Profile.ShortId, server.Local.RoomPort, server.Local.Certificate.Thumbprint, pip.Token);
        string[] bots = [.. Enumerable.Range(start: 40, count: 6).Select(BotAccounts.IdOf)];
        mUsers["Pip"].Follow(bots);
        foreach (string bot in bots)
        {
            await RequestFriendshipAsync(pip, bot);
            mUsers["Pip"].SendTo(bot, new KeyValues().PutInt(ChatCommands.MESSAGE_TYPE, kFriendRequest));
        }
        // Type 3 is the answer to a friend request.
        foreach (string bot in bots) Until($"{{id: \"{bot}\", msg: {{mtype: 3, ", secondsPerTry: 1);
        var list = await FriendsOf("Pip").GetFriendsListAsync(new(), pip.Headers);
        Assert.Superset(bots.ToHashSet(), list.Friends.Select(friend => friend.PlayerId).ToHashSet());
        // The time passes second by second, since what the server plans in one second may be due in a later one.
        for (int seconds = 0; seconds < 10; seconds++) Pass(1);
        foreach (string bot in bots)
        {
            // Status 0 means offline.
            string status = $"{{id: \"{bot}\", sts: ";
            Assert.Contains(mHeard, heard => heard.Contains(status, StringComparison.Ordinal) && !heard.Contains("sts: 0", StringComparison.Ordinal));
        }

        string invitation = Until("mtype: 2, ", secondsPerTry: 20);
        player.Join(Codes().Match(invitation).Value);
        for (int tries = 0; !IsInCompany(); tries++)
        {
            Assert.True(tries < 60, "nobody is in the room into which he was asked");
            Pass(1);
            player.Listen();
        }

        bool IsInCompany() => player.State.FindAll(Types.PLAYER).Count > 1;

        // Lets time pass until a message contains this text. Returns the message.
        string Until(string part, int secondsPerTry)
        {
            for (int tries = 0; tries < 1000; tries++)
            {
                Pass(secondsPerTry);
                if (mHeard.Find(heard => heard.Contains(part, StringComparison.Ordinal)) is { } found) return found;
            }
            throw new TimeoutException($"{part} was never heard, but {string.Join("; ", mHeard)}");
        }
    }

    [GeneratedRegex("QU[A-Z0-9]{4}")]
    private static partial Regex Codes();

    /// <summary>Describes received data, with plain words in place of all that differs each time.</summary>
    string Plain(KeyValues data)
    {
        string text = $"{data}";
        if (mFriendsChannel.Length > 0) text = text.Replace(mFriendsChannel, "friends");
        foreach (var (name, player) in mPlayers) text = text.Replace(player.Id, name).Replace(player.Profile.ShortId, $"{name}'s number");
        text = Looks().Replace(text, "his looks");
        return Times().Replace(text, "now");
    }

    [GeneratedRegex("sav: {[^}]+}")]
    private static partial Regex Looks();

    [GeneratedRegex(@"\b1[78]\d{8}\b")]
    private static partial Regex Times();
}
