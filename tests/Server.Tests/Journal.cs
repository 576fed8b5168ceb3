namespace Server.Tests;

/// <summary>After each deed all that has changed by it, and nothing else. The book that was kept last time says what is right.</summary>
sealed class Journal
{
    /// <summary>Set to write the books anew, when something is meant to go differently from now on.</summary>
    const string kRecords = "QUORRELS_RECORD";

    readonly string mFile;
    readonly Func<IEnumerable<(string Place, string Value)>> mLook;
    readonly List<string> mLines = [];
    Dictionary<string, string> mSeen;

    /// <param name="look">All that somebody could notice: where, and how it stands there.</param>
    public Journal(string name, Func<IEnumerable<(string Place, string Value)>> look)
    {
        mFile = Path.Combine(GameFolders.Content, "../tests/Server.Tests/Journals", $"{name}.txt");
        mLook = look;
        mSeen = Look();
    }

    public void See(string step, Action deed)
    {
        deed();
        Note(step);
    }

    public void Note(string step)
    {
        var before = mSeen;
        mSeen = Look();
        mLines.Add($"# {step}");
        mLines.AddRange(before.Keys.Where(place => !mSeen.ContainsKey(place)).Select(place => $"{place} is gone"));
        mLines.AddRange(mSeen.Where(now => before.GetValueOrDefault(now.Key) != now.Value).Select(now => $"{now.Key} {now.Value}".TrimEnd()));
    }

    /// <summary>The same, for what is more plainly said than compared.</summary>
    public void Note(string step, IEnumerable<string> facts) => mLines.AddRange(facts.Prepend($"# {step}"));

    /// <summary>What belongs to the last step besides.</summary>
    public void Add(IEnumerable<string> facts) => mLines.AddRange(facts);

    /// <summary>Nothing may differ from the book.</summary>
    public void Close()
    {
        if (Environment.GetEnvironmentVariable(kRecords) is { Length: > 0 }) File.WriteAllLines(mFile, mLines);
        string[] book = File.ReadAllLines(mFile);
        int line = Enumerable.Range(0, Math.Max(book.Length, mLines.Count)).FirstOrDefault(i => book.ElementAtOrDefault(i) != mLines.ElementAtOrDefault(i), -1);
        Assert.True(line < 0, $"""
            {Path.GetFileName(mFile)}, {mLines.Take(line + 1).LastOrDefault(step => step.StartsWith('#'))}
            meant: {book.ElementAtOrDefault(line)}
            is:    {mLines.ElementAtOrDefault(line)}
            If that is right from now on: ./test --record Journal
            """);
    }

    public static string Tell(IEnumerable<KeyValuePair<string, int>> deeds) =>
        string.Join(", ", deeds.Where(deed => deed.Value != 0).Select(deed => $"{deed.Key} {deed.Value}"));

    Dictionary<string, string> Look()
    {
        Dictionary<string, string> seen = [];
        // twins are told apart by their number
        foreach (var (place, value) in mLook())
        {
            string name = place;
            for (int twin = 2; !seen.TryAdd(name, value); twin++) name = $"{place} ({twin})";
        }
        return seen;
    }
}
