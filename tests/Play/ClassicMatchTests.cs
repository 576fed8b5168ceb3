namespace Play;

/// <summary>Whole matches with hidden roles, children's games or pools, from home to their pay and back.</summary>
public sealed class ClassicMatchTests
{
    [Theory]
    [InlineData("MURDER_MYSTERY")]
    [InlineData("HIDE_N_SEEK")]
    [InlineData("COPS_N_ROBBERS")]
    [InlineData("SQUID_ROYALE")]
    [InlineData("SQUID_ISLAND")]
    [InlineData("DEVIL_PLAYGROUND")]
    public async Task A_match_pays_and_leads_home(string mode)
    {
        await using var game = await PlayedGame.StartAsync();
        await game.Wait("Home_Screen", 120);
        var player = new Collector(game);
        int before = await player.Gold();
        await game.Do($"match {mode}");
        await game.Do("bot on");
        await game.Wait("GameEndStatsScreen", 1500);
        await game.WaitForState(state => (int)state["wallet"]!["gold"]! > before);
        await player.Until(() => player.TapIfThere("GameEndStatsScreen/Home"));
        await player.GoHome();
    }
}
