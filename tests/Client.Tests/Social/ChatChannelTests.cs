/*
 * Drives a chat channel as a server connection would: it is joined with a last message number, a
 * member list and an optional read mark, then given messages and online statuses. The tests
 * observe which messages count as new, how many are unread and which are kept. A running game is
 * needed because the channel tests share the SDK singleton, whose current player decides which
 * messages are the player's own.
 */
using Tarsel.Chat;
using VelMora.Core;

namespace Client.Tests;

public sealed class ChatChannelTests : IDisposable
{
    const string kChannelId = "Ann_Bob_pr";

    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_chat_message_received_again_after_a_disconnection_counts_once()
    {
        var channel = new HostedChatChannel(kChannelId);
        channel.Joined(lastMsgId: 0, ["Ann"], readMark: null);
        Assert.Equal(2, channel.AddMessages([MakeMessage(1), MakeMessage(2)]).Count);
        // Message 2 is known from the first batch and 3 appears twice in this one, so only a
        // single 3 is returned as new.
        Assert.Equal([3L], channel.AddMessages([MakeMessage(2), MakeMessage(3), MakeMessage(3)]).Select(line => line.MessageId));
        Assert.Equal(3, channel.UnreadMessageCount);
        Assert.True(channel.MarkAsRead());
        // The result tells whether anything was unread, so a second call in a row returns false.
        Assert.False(channel.MarkAsRead());
        Assert.Equal(0, channel.UnreadMessageCount);
    }

    [Fact]
    public void A_chat_channel_keeps_the_last_hundred_messages()
    {
        var channel = new HostedChatChannel(kChannelId);
        for (int number = 1; number <= 120; number++) Assert.Single(channel.AddMessages([MakeMessage(number)]));
        // Of 120 messages the oldest 20 are dropped, which leaves 21 to 120.
        Assert.Equal((100, 21L, 120L), (channel.Messages.Count, channel.Messages[0].MessageId, channel.Messages[^1].MessageId));
    }

    [Fact]
    public void Chat_messages_before_the_players_own_last_one_count_as_read()
    {
        var channel = new HostedChatChannel(kChannelId);
        channel.Joined(lastMsgId: 3, [], readMark: 0);
        // The sender of message 2 must equal this id. Only message 3 comes after it, so one is
        // unread although the read mark is 0.
        VLSDKManager.Instance.SDK.CurrPlayerProfile = new VLPlayerProfile { playerId = "me" };
        channel.AddMessages([MakeMessage(1), MakeMessage(2, "me"), MakeMessage(3)]);
        Assert.Equal(1, channel.UnreadMessageCount);
    }

    [Fact]
    public void A_chat_channel_knows_the_names_and_online_status_of_its_members()
    {
        var channel = new HostedChatChannel(kChannelId);
        channel.Joined(lastMsgId: 0, ["Ann"], readMark: null);
        channel.AddMessages([MakeMessage(1)]);
        channel.SetOnlineStatus("Ann", OnlineStatus.Lobby, """{"rm":"QUABCD"}""");
        // Bob is not in the list given to Joined, and a status alone does not make him a member.
        channel.SetOnlineStatus("Bob", OnlineStatus.Lobby, "");
        Assert.Equal(("Annie", OnlineStatus.Lobby), (channel.GetMember("Ann")!.Name, channel.GetMember("Ann")!.UserOnlineStatus));
        Assert.Equal("QUABCD", ((IChatUserDetails)channel.GetMember("Ann")!).StatusDetails["rm"]);
        Assert.Null(channel.GetMember("Bob"));
    }

    static HostedChatMessage MakeMessage(long number, string sender = "Ann") =>
        new(new Dictionary<string, object?> { [ChatConstants.SenderNameKey] = "Annie", [ChatConstants.MessageKey] = "hi" }, sender, kChannelId, number);
}
