using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>How often each thing was done in one match, or how much of it there was on average.</summary>
sealed partial class Habits : Dictionary<string, double>
{
    /// <summary>Set to write anew what is out of its range, and what has none yet.</summary>
    const string kRecords = "QUORRELS_RECORD";

    /// <summary>Two series of matches in which only chance differs hardly ever lie farther apart, in standard errors of one.</summary>
    const double kByChance = 5;

    /// <summary>Share of a habit that nobody notices, and how often in all these matches something may happen that never did.</summary>
    const double kUnnoticed = 0.1, kRarely = 3;

    readonly Dictionary<(string, object?), object> mGoingOn = [];
    readonly Dictionary<string, int> mLooks = [];

    public void More(string habit, double much = 1) => this[habit] = this.GetValueOrDefault(habit) + much;

    /// <summary>Counts once however long it goes on.</summary>
    /// <param name="what">Null or false while it does not.</param>
    /// <param name="by">Several may do it at the same time.</param>
    public void Note(string habit, object? what, object? by = null)
    {
        TryAdd(habit, 0);
        if (what is null or false) mGoingOn.Remove((habit, by));
        else if (mGoingOn.TryAdd((habit, by), what)) this[habit]++;
    }

    /// <summary>One more of the values whose average counts.</summary>
    public void Look(string habit, double value)
    {
        int looks = mLooks[habit] = mLooks.GetValueOrDefault(habit) + 1;
        this[habit] = this.GetValueOrDefault(habit) + (value - this.GetValueOrDefault(habit)) / looks;
    }

    /// <summary>Nothing is lost or overdone: each habit lies within the range that the book calls usual.</summary>
    /// <returns>All of them, to read.</returns>
    public static string Check(string book, IReadOnlyList<Habits> matches)
    {
        string file = Path.Combine(GameFolders.Content, "../tests/Server.Tests/Journals", $"habits-{book}.txt");
        Dictionary<string, Usual> usual = File.Exists(file) ? File.ReadLines(file).Select(Usual.Parse).ToDictionary(row => row.Habit) : [];
        List<Usual> rows = [.. matches.SelectMany(match => match.Keys).Distinct().Select(habit => Usual.Of(habit, matches))];
        string report = string.Join(", ", rows.Select(row => FormattableString.Invariant($"{row.Habit} {row.Mean:0.0#}")));
        if (Environment.GetEnvironmentVariable(kRecords) is { Length: > 0 })
        {
            rows = [.. rows.Select(row => usual.TryGetValue(row.Habit, out Usual known) && known.Has(row.Mean) ? known : row)];
            File.WriteAllLines(file, rows.Select(row => $"{row}"));
            return report;
        }
        string[] odd =
        [
            .. from row in rows
               let known = usual.GetValueOrDefault(row.Habit, new Usual(row.Habit, double.NaN, double.NaN, 0))
               where !known.Has(row.Mean)
               select FormattableString.Invariant($"{known}, is {row.Mean:0.0##}"),
            .. usual.Values.Where(known => !known.Has(0) && rows.TrueForAll(row => row.Habit != known.Habit)).Select(known => $"{known}, never came up"),
        ];
        Assert.True(odd.Length == 0, $"""
            {Path.GetFileName(file)}
            {string.Join('\n', odd)}
            If that is right from now on: ./test --record BotHabits
            """);
        return report;
    }

    /// <summary>The range in which a habit usually lies, on average of some matches.</summary>
    readonly partial record struct Usual(string Habit, double Least, double Most, double Mean)
    {
        public bool Has(double mean) => mean >= Least - 0.001 && mean <= Most + 0.001;

        public static Usual Of(string habit, IReadOnlyList<Habits> matches)
        {
            // what could not be looked at in a match says nothing; what was not done there was done no times
            double[] all = [.. matches.Where(match => match.ContainsKey(habit) || !matches.Any(other => other.mLooks.ContainsKey(habit)))
                .Select(match => match.GetValueOrDefault(habit))];
            double mean = all.Average();
            double error = Math.Sqrt(all.Sum(value => (value - mean) * (value - mean)) / Math.Max(1, all.Length - 1) / all.Length);
            double margin = Math.Max(kByChance * error, kUnnoticed * Math.Abs(mean));
            if (mean == 0) margin = kRarely / all.Length * (habit.EndsWith("in a hundred", StringComparison.Ordinal) ? 100 : 1);
            return new(habit, Math.Max(mean - margin, Math.Min(mean, 0)), mean + margin, mean);
        }

        public static Usual Parse(string line)
        {
            var row = Row().Match(line);
            return new(row.Groups[1].Value, Number(2), Number(3), 0);

            double Number(int group) => double.Parse(row.Groups[group].Value, CultureInfo.InvariantCulture);
        }

        public override string ToString() => FormattableString.Invariant($"{Habit}: {Least:0.##} to {Most:0.##}");

        [GeneratedRegex("^(.+): (-?[0-9.]+) to (-?[0-9.]+)$")]
        private static partial Regex Row();
    }
}

/// <summary>How those of one side walk and stand among each other, looked at twice a second.</summary>
sealed class Gait(Habits habits, string who)
{
    const int kEvery = 10;

    /// <summary>Farther than anybody runs in that time: he was put there.</summary>
    const float kLeap = 6;
    const float kStands = 0.05f;

    readonly Dictionary<object, Vector2> mWere = [];
    int mSteps;

    public void Step(IEnumerable<(object Who, Vector2 Place)> people)
    {
        if (mSteps++ % kEvery > 0) return;
        var all = people.ToList();
        foreach (var (one, place) in all)
        {
            if (!mWere.TryGetValue(one, out Vector2 was)) was = place;
            if (Vector2.Distance(was, place) is var way && way >= kLeap) habits.More($"{who} put somewhere else");
            else if (mWere.ContainsKey(one))
            {
                habits.Look($"{who} who stand, in a hundred", way < kStands ? 100 : 0);
                if (way >= kStands) habits.Look($"pace of {who}", way / (kEvery * RoomLoop.Step.TotalSeconds));
            }
            mWere[one] = place;
            if (all.Count > 1) habits.Look($"{who} apart", all.Where(other => other.Who != one).Min(other => Vector2.Distance(other.Place, place)));
        }
    }
}

/// <summary>Whether hunters come to where something could be heard: how much nearer the nearest of them is a while later.</summary>
sealed class Echo(Habits habits, string what)
{
    const double kSeconds = 5;

    readonly List<(object Sound, Vector2 Place, float Away, double Passed)> mSounds = [];
    readonly HashSet<object> mHeard = [];

    public void Step(IEnumerable<(object Sound, Vector2 Place)> sounds, IEnumerable<Vector2> hunters)
    {
        Vector2[] now = [.. hunters];
        if (now.Length == 0) return;
        foreach (var (sound, place) in sounds)
            if (mHeard.Add(sound)) mSounds.Add((sound, place, Away(place), 0));
        for (int i = mSounds.Count - 1; i >= 0; i--)
        {
            var sound = mSounds[i] with { Passed = mSounds[i].Passed + RoomLoop.Step.TotalSeconds };
            if (sound.Passed < kSeconds) mSounds[i] = sound;
            else
            {
                habits.Look(what, sound.Away - Away(sound.Place));
                mSounds.RemoveAt(i);
            }
        }

        float Away(Vector2 place) => now.Min(hunter => Vector2.Distance(hunter, place));
    }
}
