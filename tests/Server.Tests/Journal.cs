namespace Server.Tests;

/// <summary>Records what changes in each step of a test, and compares it with the file that was recorded before.</summary>
sealed class Journal
{
    /// <summary>Environment variable that makes the tests write new files, after a change that is meant to alter them.</summary>
    const string kRecordVariable = "QUORRELS_RECORD";

    readonly string mFile;
    readonly Func<IEnumerable<(string Place, string Value)>> mLook;
    readonly List<string> mLines = [];
    Dictionary<string, string> mSeen;

    /// <param name="look">Returns everything to compare, as names with their values. If null, the journal records only the facts that it is given.</param>
    public Journal(string name, Func<IEnumerable<(string Place, string Value)>>? look = null)
    {
        mFile = Path.Combine(GameFolders.Content, "../tests/Server.Tests/Journals", $"{name}.txt");
        mLook = look ?? (() => []);
        mSeen = Look();
    }

    /// <summary>Runs a step of the test, and records what it has changed.</summary>
    public void Step(string step, Action action)
    {
        action();
        Note(step);
    }

    /// <summary>Records what has changed since the last step.</summary>
    public void Note(string step)
    {
        var before = mSeen;
        mSeen = Look();
        mLines.Add($"# {step}");
        mLines.AddRange(before.Keys.Where(place => !mSeen.ContainsKey(place)).Select(place => $"{place} is gone"));
        mLines.AddRange(mSeen.Where(now => before.GetValueOrDefault(now.Key) != now.Value).Select(now => $"{now.Key} {now.Value}".TrimEnd()));
    }

    /// <summary>Records a step with these facts instead of the changes.</summary>
    public void Note(string step, IEnumerable<string> facts) => mLines.AddRange(facts.Prepend($"# {step}"));

    /// <summary>Adds facts to the last step.</summary>
    public void Add(IEnumerable<string> facts) => mLines.AddRange(facts);

    /// <summary>Fails if anything differs from the recorded file. With <see cref="kRecordVariable"/>, writes a new file first.</summary>
    public void Close()
    {
        if (Environment.GetEnvironmentVariable(kRecordVariable) is { Length: > 0 }) File.WriteAllLines(mFile, mLines);
        string[] recorded = File.ReadAllLines(mFile);
        int firstDifference = Enumerable.Range(0, Math.Max(recorded.Length, mLines.Count))
            .FirstOrDefault(i => recorded.ElementAtOrDefault(i) != mLines.ElementAtOrDefault(i), -1);
        if (firstDifference < 0) return;
        string? step = mLines.Take(firstDifference + 1).LastOrDefault(line => line.StartsWith('#'));
        Assert.Fail($"""
            {Path.GetFileName(mFile)}, {step}
            meant: {recorded.ElementAtOrDefault(firstDifference)}
            is:    {mLines.ElementAtOrDefault(firstDifference)}
            If that is right from now on: ./test --record Journal
            """);
    }

    /// <summary>Lists numbers with their names, without those that are 0.</summary>
    public static string Describe(IEnumerable<KeyValuePair<string, int>> numbers) =>
        string.Join(", ", numbers.Where(number => number.Value != 0).Select(number => $"{number.Key} {number.Value}"));

    Dictionary<string, string> Look()
    {
        Dictionary<string, string> seen = [];
        foreach (var (place, value) in mLook())
        {
            // If a place occurs more than once, the second one gets the number 2, and so on.
            string name = place;
            int number = 1;
            while (seen.ContainsKey(name))
            {
                number++;
                name = $"{place} ({number})";
            }
            seen.Add(name, value);
        }
        return seen;
    }
}
