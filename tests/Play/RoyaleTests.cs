/*
 * Runs a whole battle royale at tenfold speed, with no input after the match starts, and counts
 * the kills in the final state.
 */
namespace Play;

public sealed class RoyaleTests
{
    [Fact]
    public async Task Bots_play_a_battle_royale_to_the_end_and_eliminate_each_other()
    {
        await using var game = await PlayedGame.StartAsync(speed: 10);
        await game.Wait("Home_Screen", 40);
        await game.Do("match QVBR");
        await game.Wait("BattleRoyaleRevealScreen", 90);
        await game.Wait("BattleRoyaleVictoryScreen", 400);

        // Not all were eliminated by the storm.
        var players = (await game.State())["players"]!.AsArray();
        // A player with no kill count adds 0.
        int knockOuts = players.Sum(player => (int?)player!["kills"] ?? 0);
        Assert.InRange(knockOuts, 4, 11);
    }
}
