using System.Text.Json.Nodes;

namespace Play;

/// <summary>Checks the picture every few seconds: words, faces and buttons must not be covered.</summary>
public sealed class Onlooker(PlayedGame game)
{
    /// <summary>In seconds: the time between two looks, how long something must be wrong to count as a fault, and the longest match.</summary>
    const int kInterval = 6, kFaultTime = 1, kLongestMatch = 1500;

    readonly SortedSet<string> mFindings = [];

    public IReadOnlyCollection<string> Findings => mFindings;

    /// <param name="where">What the picture shows, for the message about a fault.</param>
    public async Task Look(string where)
    {
        foreach (var finding in (await game.Do($"look {kFaultTime}"))["findings"]!.AsArray())
            mFindings.Add($"{where}: {finding!["what"]} {finding["path"]} \"{finding["text"]}\" by {finding["by"]}");
    }

    /// <summary>Checks the picture until the condition holds.</summary>
    public async Task WatchUntil(Func<JsonObject, bool> isOver)
    {
        var state = await game.State();
        for (double begin = TimeOf(state); !isOver(state); state = await game.State())
        {
            if (TimeOf(state) - begin > kLongestMatch) throw new TimeoutException($"It never came to that: {state}\n{game.Log}");
            await Look((string?)state["screens"]!.AsArray().FirstOrDefault() ?? (string)state["scene"]!);
            await game.Do($"run {kInterval}");
        }
    }

    public Task WatchUntil(string screen) => WatchUntil(state => (string?)state["screens"]!.AsArray().FirstOrDefault() == screen);

    public void SawNoFault() => SawNone(mFindings);

    /// <summary>Fails if there are any findings, also those of several games.</summary>
    public static void SawNone(IReadOnlyCollection<string> findings) => Assert.True(findings.Count == 0, string.Join('\n', findings));

    static double TimeOf(JsonObject state) => (double)state["time"]!;
}
