using System.Text.Json.Nodes;

namespace Play;

/// <summary>Tests every screen with sample data: it can be read, and looks and behaves as recorded.</summary>
public sealed class ScreenTests
{
    static IEnumerable<string> Screens =>
        Directory.GetFiles(Path.Combine(GameFolders.Content, "screens"), "*.xml", SearchOption.AllDirectories).Order()
            .Select(file => Path.GetFileNameWithoutExtension(file));

    [Fact]
    public async Task Every_screen_tells_what_was_recorded_for_its_sample_and_its_tabs()
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        await using (var game = await SamplePlayer.StartAsync(data, speed: 20))
        {
            await game.Do("window 1280 720");
            var snapshot = new Snapshot("shown.json");
            var samples = new ShownBySamples(game, snapshot);
            foreach (string screen in Screens) await samples.Compare(screen);
            snapshot.AssertUnchangedOrRecord();
        }
        data.Delete(recursive: true);
    }

    /// <summary>Screens whose buttons aren't pressed here: home, which has tests of its own, and two that only developers open.</summary>
    static readonly string[] sNotPressed = ["GamesMenu", "Home_Screen", "WidgetPage"];

    [Fact]
    public async Task Every_button_on_every_screen_does_what_was_recorded()
    {
        var snapshot = new Snapshot("pressed.json");
        // Three games share the screens, so that it takes less time. "~" comes after all letters.
        var news = await Task.WhenAll(PressAll("", "H"), PressAll("H", "P"), PressAll("P", "~"));
        foreach (var (place, lines) in news.SelectMany(part => part)) snapshot.Compare(place, lines);
        snapshot.AssertUnchangedOrRecord();
    }

    /// <summary>Presses the buttons of all screens whose names lie between the two texts, and returns what each press has changed.</summary>
    static async Task<List<(string Place, List<string> Lines)>> PressAll(string from, string to)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        List<(string, List<string>)> news;
        await using (var game = await SamplePlayer.StartAsync(data, speed: 20, MakeRich))
        {
            await game.Do("window 1280 720");
            var samples = new PressedBySamples(game, data);
            foreach (string screen in Screens.Where(IsInPart).Except(sNotPressed)) await samples.Press(screen);
            news = samples.News;
        }
        data.Delete(recursive: true);
        return news;

        bool IsInPart(string screen) => string.CompareOrdinal(screen, from) >= 0 && string.CompareOrdinal(screen, to) < 0;

        // Gives the player enough gold and gems for everything, and a crate that opens so many seconds later that a single video ad isn't enough.
        static void MakeRich(JsonNode record)
        {
            record["Wallet"]!["gold"] = 90_000;
            record["Wallet"]!["gem"] = 9_000;
            record["Slots"]![1]!["AvailableAt"] = (long)record["Slots"]![1]!["AvailableAt"]! + 10_000;
        }
    }

    [Fact]
    public Task Every_screen_opens_and_can_be_read_in_windows_of_three_shapes() => Task.WhenAll(OpenAll("1280 720"), OpenAll("960 720"), OpenAll("1680 720"));

    static async Task OpenAll(string window)
    {
        await using var game = await PlayedGame.StartAsync(speed: 20);
        await game.Wait("Home_Screen", seconds: 120);
        await game.Do($"window {window}");
        var onlooker = new Onlooker(game);
        var faults = new List<string>();
        foreach (string screen in Screens)
        {
            try
            {
                await game.Do($"open {screen}");
                await game.Do("run 1");
                await onlooker.Look($"{screen}, {window}");
            }
            catch (Exception fault) when (fault is InvalidOperationException or GameFaultException)
            {
                faults.Add($"{screen}: {fault.Message}");
            }
            catch (IOException) when (faults.Count > 0)
            {
                // The game has ended, and the last fault says why.
                break;
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        onlooker.SawNoFault();
    }
}
