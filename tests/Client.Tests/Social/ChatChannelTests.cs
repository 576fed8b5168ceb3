using Tarsel.Chat;
using VelMora.Core;

namespace Client.Tests;

public sealed class ChatChannelTests : IDisposable
{
    const string kTalk = "Ann_Bob_pr";

    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void A_line_that_comes_again_after_a_break_counts_once()
    {
        var talk = new HostedChatChannel(kTalk);
        talk.Joined(0, ["Ann"], null);
        Assert.Equal(2, talk.AddMessages([Line(1), Line(2)]).Count);
        Assert.Equal([3L], talk.AddMessages([Line(2), Line(3), Line(3)]).Select(line => line.MessageId));
        Assert.Equal(3, talk.UnreadMessageCount);
        Assert.Equal([true, false], new[] { talk.MarkAsRead(), talk.MarkAsRead() });
        Assert.Equal(0, talk.UnreadMessageCount);
    }

    [Fact]
    public void Of_a_long_talk_the_last_hundred_lines_stay()
    {
        var talk = new HostedChatChannel(kTalk);
        for (int number = 1; number <= 120; number++) Assert.Single(talk.AddMessages([Line(number)]));
        Assert.Equal((100, 21L, 120L), (talk.Messages.Count, talk.Messages[0].MessageId, talk.Messages[^1].MessageId));
    }

    [Fact]
    public void What_stands_before_the_players_own_answer_is_read_on_every_computer()
    {
        var talk = new HostedChatChannel(kTalk);
        talk.Joined(3, [], 0);
        VLSDKManager.Instance.SDK.CurrPlayerProfile = new VLPlayerProfile { playerId = "me" };
        talk.AddMessages([Line(1), Line(2, "me"), Line(3)]);
        Assert.Equal(1, talk.UnreadMessageCount);
    }

    [Fact]
    public void A_channel_knows_its_readers_by_name_and_whether_they_are_around()
    {
        var talk = new HostedChatChannel(kTalk);
        talk.Joined(0, ["Ann"], null);
        talk.AddMessages([Line(1)]);
        talk.SetOnlineStatus("Ann", OnlineStatus.Lobby, """{"rm":"QUABCD"}""");
        talk.SetOnlineStatus("Bob", OnlineStatus.Lobby, "");
        Assert.Equal(("Annie", OnlineStatus.Lobby), (talk.GetMember("Ann")!.Name, talk.GetMember("Ann")!.UserOnlineStatus));
        Assert.Equal("QUABCD", ((IChatUserDetails)talk.GetMember("Ann")!).StatusDetails["rm"]);
        Assert.Null(talk.GetMember("Bob"));
    }

    static HostedChatMessage Line(long number, string sender = "Ann") =>
        new(new Dictionary<string, object?> { [ChatConstants.SenderNameKey] = "Annie", [ChatConstants.MessageKey] = "hi" }, sender, kTalk, number);
}
