namespace Play;

/// <summary>Two players find each other.</summary>
public sealed class FriendTests
{
    [Theory]
    [InlineData(true, "friend accepted", "friend")]
    [InlineData(false, "stranger declined", "stranger")]
    public async Task A_request_is_answered_and_both_hear_of_it(bool yes, string kimSees, string annSees)
    {
        await using var server = await TestServer.StartAsync();
        using var kim = new Computer(server);
        using var ann = new Computer(server);
        var kimsId = kim.Do(nameof(Player.ComeIn), "Kim")["new ".Length..];
        var annsId = ann.Do(nameof(Player.ComeIn), "Ann")["new ".Length..];

        Assert.Equal("Success", kim.Do(nameof(Player.AskForFriendship), annsId));
        Assert.Equal("Success", ann.Do(nameof(Player.AnswerFriendship), yes));
        Assert.Equal(kimSees, kim.Do(nameof(Player.LookAtFriend), annsId));
        Assert.Equal(annSees, ann.Do(nameof(Player.LookAtFriend), kimsId));
    }
}
