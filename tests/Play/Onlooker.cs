using System.Text.Json.Nodes;

namespace Play;

/// <summary>Watches a game for texts, faces and buttons that the player can't see, read or press.</summary>
public sealed class Onlooker(PlayedGame game)
{
    /// <summary>Seconds between two looks.</summary>
    const int kInterval = 6;

    /// <summary>Seconds for which something must be wrong to count as a fault.</summary>
    const int kFaultTime = 1;

    /// <summary>Seconds after which watching fails, since no match takes that long.</summary>
    const int kLongestMatch = 1500;

    readonly SortedSet<string> mFindings = [];

    public IReadOnlyCollection<string> Findings => mFindings;

    /// <summary>Checks the screen once, and adds its faults to the findings.</summary>
    /// <param name="where">What the screen shows, for the message about a fault.</param>
    public async Task Look(string where)
    {
        foreach (var finding in (await game.Do($"look {kFaultTime}"))["findings"]!.AsArray())
            mFindings.Add($"{where}: {finding!["what"]} {finding["path"]} \"{finding["text"]}\" by {finding["by"]}");
    }

    /// <summary>Checks the screen every few seconds until the condition holds.</summary>
    public async Task WatchUntil(Func<JsonObject, bool> isOver)
    {
        var state = await game.State();
        double begin = TimeOf(state);
        while (!isOver(state))
        {
            if (TimeOf(state) - begin > kLongestMatch) throw new TimeoutException($"It never came to that: {state}\n{game.Log}");
            await Look(PlayedGame.FrontOf(state));
            await game.Do($"run {kInterval}");
            state = await game.State();
        }
    }

    public Task WatchUntil(string screen) => WatchUntil(state => (string?)state["screens"]!.AsArray().FirstOrDefault() == screen);

    public void SawNoFault() => SawNone(mFindings);

    /// <summary>Fails if there are any findings, which may come from several games.</summary>
    public static void SawNone(IReadOnlyCollection<string> findings) => Assert.True(findings.Count == 0, string.Join('\n', findings));

    static double TimeOf(JsonObject state) => (double)state["time"]!;
}
