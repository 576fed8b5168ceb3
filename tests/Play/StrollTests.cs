using System.Text.Json.Nodes;

namespace Play;

/// <summary>
/// Tests routes through the menus: there and back, a second time, and after a restart. `strolls.txt` lists them, `strolls.json` contains what players see.
/// </summary>
public sealed class StrollTests
{
    /// <summary>The player's points in the season pass: too few for a new level, since a popup about it would open on the home screen.</summary>
    const int kPassPoints = 70;

    static readonly string sWays = Path.Combine(GameFolders.Content, "../tests/Play/strolls.txt");

    [Fact]
    public async Task Every_stroll_through_the_menus_shows_what_was_recorded()
    {
        var snapshot = new Snapshot("strolls.json");
        // The first paragraph explains the others.
        var paragraphs = File.ReadAllText(sWays).Trim().Split("\n\n").Skip(1);
        var shown = await Task.WhenAll(paragraphs.Select(Go));
        foreach (var (place, lines) in shown.SelectMany(part => part)) snapshot.Compare(place, lines);
        snapshot.AssertUnchangedOrRecord();
    }

    /// <summary>Starts a separate game, follows the routes of one paragraph in it, and returns what it has shown.</summary>
    static async Task<List<(string Place, List<string> Lines)>> Go(string ways)
    {
        var data = Directory.CreateTempSubdirectory("quorrels-play");
        List<(string, List<string>)> shown;
        await using (var game = await SamplePlayer.StartAsync(data, speed: 20, record => record["Pass"]!["Points"] = kPassPoints))
        {
            var stroll = new Stroll(game, observer: new PressedBySamples(game, data), data);
            shown = await stroll.GoAll(ways.Split('\n'));
        }
        data.Delete(recursive: true);
        return shown;
    }
}
