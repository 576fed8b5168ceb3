namespace Play;

/// <summary>Whole matches that play by themselves.</summary>
public sealed class ShooterTests
{
    [Theory]
    [InlineData("QVTDM_2V2", "TDMVictoryScreen")]
    [InlineData("QVBR", "BattleRoyaleVictoryScreen")]
    [InlineData("EVT-LAMPS", "BattleRoyaleVictoryScreen")]
    public async Task A_match_ends_with_its_winners(string mode, string winners)
    {
        await using var game = await PlayedGame.StartAsync(speed: 6);
        await game.Do("run 6");
        await game.Do($"match {mode}");
        await game.Do("run 8");
        await game.Do("bot on");
        await game.Wait(winners, 420);
    }
}
