/*
 * Lets eight random players loose at once, each with a game and temporary folder of its own, and
 * then checks that the wallet shown after a restart equals the stored one. The seed feeds the
 * random acts and decides who has trouble: of seeds 1 to 8, only 4 and 8. The folder is deleted
 * even if a check fails.
 */
namespace Play;

/// <summary>Tests the game with players who tap and type at random.</summary>
public sealed class RandomActsTests
{
    const int kPlayers = 8, kActs = 2500;

    [LongFact]
    public async Task Twenty_thousand_random_acts_log_no_fault_leave_nobody_stuck_and_keep_every_sum_right() =>
        await Task.WhenAll(Enumerable.Range(1, kPlayers).Select(seed => Play(seed, hasTrouble: seed % 4 == 0)));

    /// <param name="hasTrouble">True for a bad connection and a game that is killed now and then.</param>
    static async Task Play(int seed, bool hasTrouble)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        try
        {
            int gold, gems;
            await using (var game = await PlayedGame.StartAsync(speed: 8, data: data))
            {
                await game.Wait("Home_Screen", 120);
                await new RandomPlayer(game, seed, hasTrouble).Act(kActs);
                await game.KillAndStartAgain();
                await game.Wait("Scene_MainMenu", 120);
                await game.Do("run 20");
                var wallet = (await game.State())["wallet"]!;
                gold = (int)wallet["gold"]!;
                gems = (int)wallet["gem"]!;
            }
            // Read only after the block above has closed the game, hence the two variables
            // declared outside it.
            var record = StoredRecord.Read(data)["Wallet"]!;
            Assert.Equal((int)record["gold"]!, gold);
            Assert.Equal((int)record["gem"]!, gems);
            Assert.True(gold >= 0 && gems >= 0, $"{gold} gold, {gems} gems");
        }
        finally
        {
            data.Delete(recursive: true);
        }
    }
}
