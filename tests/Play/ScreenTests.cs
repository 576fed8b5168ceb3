namespace Play;

/// <summary>Every screen opens with its sample, and what it says can be read; a new one needs no test for that.</summary>
public sealed class ScreenTests
{
    /// <summary>A Wednesday on which events and offers are always the same.</summary>
    const string kDay = "2037-01-07T12:00";

    [Fact]
    public Task Every_screen_opens_tells_its_sample_and_can_be_read_in_windows_of_three_shapes() =>
        Task.WhenAll(OpenAll("1280 720", tellsSample: true), OpenAll("960 720"), OpenAll("1680 720"));

    static async Task OpenAll(string window, bool tellsSample = false)
    {
        await using var game = await PlayedGame.StartAsync(speed: 20);
        await game.Do($"clock {kDay}");
        await game.Wait("Home_Screen", 120);
        await game.Do($"window {window}");
        var onlooker = new Onlooker(game);
        var samples = new ToldBySamples(game);
        List<string> faults = [], changed = [];
        foreach (var file in Directory.GetFiles(Path.Combine(GameFolders.Content, "screens"), "*.xml", SearchOption.AllDirectories).Order())
        {
            string screen = Path.GetFileNameWithoutExtension(file);
            try
            {
                await game.Do($"open {screen}");
                await game.Do("run 1");
                if (tellsSample && await samples.ChangesOn(screen) is { } changes) changed.Add(changes);
                await onlooker.Look($"{screen}, {window}");
            }
            catch (InvalidOperationException fault)
            {
                faults.Add($"{screen}: {fault.Message}");
            }
            catch (IOException) when (faults.Count > 0)
            {
                // the game has ended, and the last fault says why
                break;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        if (!samples.Record()) Assert.True(changed.Count == 0, $"{string.Join('\n', changed)}\nIf that is meant: QUORRELS_RECORD=1 ./test Every_screen_opens");
        onlooker.SawNoFault();
    }
}
