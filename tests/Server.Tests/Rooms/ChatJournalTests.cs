using System.Text.RegularExpressions;
using Api;
using Protocol;

namespace Server.Tests.Rooms;

/// <summary>What two friends and a stranger hear in the chat of all that each of them does there, the second time too.</summary>
public sealed partial class ChatJournalTests
{
    /// <summary>An answer there means that all before it has been heard.</summary>
    const string kEcho = "ZZ";

    readonly Dictionary<string, ChatUser> mUsers = [];
    readonly Dictionary<string, TestPlayer> mPlayers = [];
    readonly List<string> mHeard = [];
    readonly Journal mJournal = new("chat", () => []);
    RunningServer mServer = null!;
    string mOwnPage = "";
    long mKey;

    [Fact]
    public async Task Friends_hear_of_each_other_and_everybody_hears_what_is_said_to_all()
    {
        await using RunningServer server = mServer = await RunningServer.StartAsync(speed: 1);
        foreach (string name in (string[])["Pip", "Moss", "Fern"]) mPlayers[name] = await server.NewPlayerAsync(name);
        mOwnPage = string.Join('_', new[] { IdOf("Pip"), IdOf("Moss") }.Order(StringComparer.Ordinal)) + ChatCommands.FRIENDS_END;
        for (int time = 1; time <= 2; time++)
        {
            foreach (string name in mPlayers.Keys) await See($"{name} comes", () => ComeAsync(name));
            await See("Pip and Moss become friends", BefriendAsync);
            await See("Moss waits in a room", () => Send("Moss", ChatCommands.STATUS, new KeyValues().PutInt("sts", 2).PutUtf("txt", "this way")));
            foreach (string from in (string[])["Pip", "Fern"])
                await See($"{from} sends Moss each kind of message", () => Task.WhenAll(Enumerable.Range(1, 11).Select(kind => Tell(from, "Moss", kind))));
            foreach (string name in mPlayers.Keys) await See($"{name} reads what all say", () => Read(name, ChatCommands.GLOBAL));
            foreach (string text in (string[])["Hello!", "", "What a shit day"]) await See($"Fern says '{text}'", () => Say("Fern", ChatCommands.GLOBAL, text));
            await See("Moss reads no longer", () => Send("Moss", ChatCommands.LEAVE, new KeyValues().PutTexts("chs", [ChatCommands.GLOBAL])));
            await See("Pip answers", () => Say("Pip", ChatCommands.GLOBAL, "Hello Fern"));
            await See("Moss reads again", () => Read("Moss", ChatCommands.GLOBAL));
            foreach (string name in mPlayers.Keys) await See($"{name} opens the friends' own page", () => Read(name, mOwnPage));
            foreach (string name in mPlayers.Keys) await See($"{name} says something there", () => Say(name, mOwnPage, $"{name} was here"));
            await See("Pip turns to something else", () => Send("Pip", ChatCommands.LEAVE, new KeyValues().PutTexts("chs", [mOwnPage])));
            await See("Pip blocks Fern", () => Tie("Pip").BlockFriendAsync(new() { FriendId = IdOf("Fern") }, mPlayers["Pip"].Headers).ResponseAsync);
            await See("Fern wonders", () => Say("Fern", ChatCommands.GLOBAL, "Anybody?"));
            await See("Fern tells Pip", () => Tell("Fern", "Pip", 1));
            await See("Pip forgives Fern", () => Tie("Pip").UnblockFriendAsync(new() { FriendId = IdOf("Fern") }, mPlayers["Pip"].Headers).ResponseAsync);
            await See("Fern tries again", () => Say("Fern", ChatCommands.GLOBAL, "Pip?"));
            await See("Moss goes", () => Go("Moss"));
            await See("Moss is back", () => ComeAsync("Moss"));
            await See("Pip parts with Moss", () => Tie("Pip").RemoveFriendAsync(new() { FriendId = IdOf("Moss") }, mPlayers["Pip"].Headers).ResponseAsync);
            await See("Moss plays", () => Send("Moss", ChatCommands.STATUS, new KeyValues().PutInt("sts", 5)));
            foreach (string name in mPlayers.Keys) await See($"{name} goes", () => Go(name));
        }
        mJournal.Close();
    }

    string IdOf(string name) => mPlayers[name].Id;

    Friend.FriendClient Tie(string name) => new(mPlayers[name].Channel);

    async Task See(string step, Func<Task> deed)
    {
        await deed();
        // the accounts are asked for most things, and others hear of it after that
        for (int round = 0; round < 3; round++)
        {
            foreach (ChatUser user in mUsers.Values)
            {
                user.Heard.Clear();
                user.Join(kEcho);
            }
            foreach (ChatUser user in mUsers.Values) await user.Until($"joined {kEcho}");
        }
        mJournal.Note(step, mHeard.Distinct().Order(StringComparer.Ordinal));
        mHeard.Clear();
    }

    async Task ComeAsync(string name)
    {
        ChatUser user = mUsers[name] = await ChatUser.SignInAsync(mServer.Local, mPlayers[name].Token, status: 1);
        user.Client.ExtensionResponse += (command, data) =>
        {
            bool isOfChat = command.StartsWith("C-", StringComparison.Ordinal) && data.GetText(ChatCommands.CHANNEL) != kEcho;
            if (isOfChat) mHeard.Add($"{name} hears {command} {Plain(data)}");
        };
        await Send(name, ChatCommands.FOLLOW, new KeyValues().PutTexts("ids", mPlayers.Values.Select(player => player.Id)));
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

    Task Read(string name, string channel)
    {
        mUsers[name].Join(channel);
        return Task.CompletedTask;
    }

    Task Say(string name, string channel, string text)
    {
        mUsers[name].Say(channel, text, ++mKey);
        return Task.CompletedTask;
    }

    async Task BefriendAsync()
    {
        foreach (var (one, other) in new[] { ("Pip", "Moss"), ("Moss", "Pip") })
        {
            string signature = $"FRIEND_{string.Join('_', new[] { IdOf(one), IdOf(other) }.OrderDescending(StringComparer.Ordinal))}";
            await new Request.RequestClient(mPlayers[one].Channel).SendAsync(
                new() { Data = new() { Type = RequestType.Friend, ReceiverId = IdOf(other), Signature = signature } }, mPlayers[one].Headers);
        }
    }

    string Plain(KeyValues data)
    {
        string text = mPlayers.Aggregate($"{data}".Replace(mOwnPage, "friends"), (text, player) =>
            text.Replace(player.Value.Id, player.Key).Replace(player.Value.Profile.ShortId, $"{player.Key}'s number"));
        return Times().Replace(Looks().Replace(text, "his looks"), "now");
    }

    [GeneratedRegex("sav: {[^}]+}")]
    private static partial Regex Looks();

    [GeneratedRegex(@"\b1[78]\d{8}\b")]
    private static partial Regex Times();
}
