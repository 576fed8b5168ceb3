using System.Text.Json.Nodes;

namespace Play;

/// <summary>Looks at the picture every few seconds of play: words, faces and buttons must be free.</summary>
public sealed class Onlooker(PlayedGame game)
{
    /// <summary>Seconds between two looks, how long a fault must last (whatever passes by is none), and the longest match.</summary>
    const int kBetween = 6, kMoment = 1, kPatience = 1500;

    readonly SortedSet<string> mFindings = [];

    public IReadOnlyCollection<string> Findings => mFindings;

    /// <param name="where">What the picture shows, for whoever reads of a fault.</param>
    public async Task Look(string where)
    {
        foreach (var finding in (await game.Do($"look {kMoment}"))["findings"]!.AsArray())
            mFindings.Add($"{where}: {finding!["what"]} {finding["path"]} \"{finding["text"]}\" by {finding["by"]}");
    }

    /// <summary>Goes on looking until it has come to that.</summary>
    public async Task WatchUntil(Func<JsonObject, bool> isOver)
    {
        var state = await game.State();
        for (double begin = TimeOf(state); !isOver(state); state = await game.State())
        {
            if (TimeOf(state) - begin > kPatience) throw new TimeoutException($"It never came to that: {state}\n{game.Log}");
            await Look((string?)state["screens"]!.AsArray().FirstOrDefault() ?? (string)state["scene"]!);
            await game.Do($"run {kBetween}");
        }
    }

    public Task WatchUntil(string screen) => WatchUntil(state => (string?)state["screens"]!.AsArray().FirstOrDefault() == screen);

    public void SawNoFault() => SawNone(mFindings);

    /// <summary>For those who look at several games.</summary>
    public static void SawNone(IReadOnlyCollection<string> findings) => Assert.True(findings.Count == 0, string.Join('\n', findings));

    static double TimeOf(JsonObject state) => (double)state["time"]!;
}
