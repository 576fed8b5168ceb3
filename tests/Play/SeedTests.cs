namespace Play;

/// <summary>The game can be repeated exactly, so that a fault that was seen once can be seen again.</summary>
public sealed class SeedTests
{
    [Theory]
    [InlineData("QVTDM")]
    [InlineData("MURDER_MYSTERY")]
    public async Task The_same_seed_and_commands_give_the_same_match(string match)
    {
        string[] ends = await Task.WhenAll(PlayAsync(match), PlayAsync(match));
        Assert.Equal(ends[0], ends[1]);
    }

    /// <summary>Plays a minute of the match. Returns the time and what is known about all players then.</summary>
    static async Task<string> PlayAsync(string match)
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        await game.Do($"match {match}");
        await game.WaitForState(state => (string?)state["scene"] is "py_scene" or "QZ_GameScene");
        await game.Do("bot on");
        await game.Do("run 60");
        var state = await game.State();
        return $"{state["time"]} {state["players"]} {state["me"]}";
    }
}
