using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>How often each thing was done in a match, or how much of it there was on average.</summary>
sealed partial class Habits : Dictionary<string, double>
{
    /// <summary>Environment variable that makes the tests write new ranges for habits that are outside their recorded range or have none yet.</summary>
    const string kRecordVariable = "QUORRELS_RECORD";

    /// <summary>Largest difference that chance makes between two series of matches, in standard errors.</summary>
    const double kMaxStandardErrors = 5;

    /// <summary>Share by which a habit may change in any case, because nobody notices it.</summary>
    const double kUnnoticedShare = 0.1;

    /// <summary>How often something may happen in all matches together, if it never did when the file was recorded.</summary>
    const double kMaxNewEvents = 3;

    readonly Dictionary<(string, object?), object> mGoingOn = [];
    readonly Dictionary<string, int> mLooks = [];

    public void More(string habit, double much = 1) => this[habit] = this.GetValueOrDefault(habit) + much;

    /// <summary>Counts something once, however long it goes on.</summary>
    /// <param name="what">Null or false while it doesn't happen.</param>
    /// <param name="by">Who does it, if several can do it at the same time.</param>
    public void Note(string habit, object? what, object? by = null)
    {
        TryAdd(habit, 0);
        if (what is null or false) mGoingOn.Remove((habit, by));
        else if (mGoingOn.TryAdd((habit, by), what)) this[habit]++;
    }

    /// <summary>Adds a value to the average of a habit.</summary>
    public void Look(string habit, double value)
    {
        int looks = mLooks[habit] = mLooks.GetValueOrDefault(habit) + 1;
        this[habit] = this.GetValueOrDefault(habit) + (value - this.GetValueOrDefault(habit)) / looks;
    }

    /// <summary>Fails if a habit, on average of these matches, is outside the range in the recorded file.</summary>
    /// <returns>All habits with their average.</returns>
    public static string Check(string snapshot, IReadOnlyList<Habits> matches)
    {
        string file = Path.Combine(GameFolders.Content, "../tests/Server.Tests/Journals", $"habits-{snapshot}.txt");
        Dictionary<string, Usual> usual = File.Exists(file) ? File.ReadLines(file).Select(Usual.Parse).ToDictionary(row => row.Habit) : [];
        List<Usual> rows = [.. matches.SelectMany(match => match.Keys).Distinct().Select(habit => Usual.Of(habit, matches))];
        string report = string.Join(", ", rows.Select(row => FormattableString.Invariant($"{row.Habit} {row.Mean:0.0#}")));
        if (Environment.GetEnvironmentVariable(kRecordVariable) is { Length: > 0 })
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
            // A match without values for an average is left out. For everything else, a missing habit counts as 0.
            double[] all = [.. matches.Where(match => match.ContainsKey(habit) || !matches.Any(other => other.mLooks.ContainsKey(habit)))
                .Select(match => match.GetValueOrDefault(habit))];
            double mean = all.Average();
            double error = Math.Sqrt(all.Sum(value => (value - mean) * (value - mean)) / Math.Max(1, all.Length - 1) / all.Length);
            double margin = Math.Max(kMaxStandardErrors * error, kUnnoticedShare * Math.Abs(mean));
            if (mean == 0) margin = kMaxNewEvents / all.Length * (habit.EndsWith("in a hundred", StringComparison.Ordinal) ? 100 : 1);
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

/// <summary>Records twice a second how the players of one side walk, stand, and keep apart.</summary>
sealed class Gait(Habits habits, string who)
{
    const int kStepsBetweenLooks = 10;

    /// <summary>Distance that nobody can run between two looks. The game must have moved the player.</summary>
    const float kLeap = 6;
    const float kMinMove = 0.05f;

    readonly Dictionary<object, Vector2> mWere = [];
    int mSteps;

    public void Step(IEnumerable<(object Who, Vector2 Place)> people)
    {
        if (mSteps++ % kStepsBetweenLooks > 0) return;
        var all = people.ToList();
        foreach (var (one, place) in all)
        {
            if (!mWere.TryGetValue(one, out Vector2 was)) was = place;
            if (Vector2.Distance(was, place) is var way && way >= kLeap) habits.More($"{who} put somewhere else");
            else if (mWere.ContainsKey(one))
            {
                habits.Look($"{who} who stand, in a hundred", way < kMinMove ? 100 : 0);
                if (way >= kMinMove) habits.Look($"pace of {who}", way / (kStepsBetweenLooks * RoomLoop.Step.TotalSeconds));
            }
            mWere[one] = place;
            if (all.Count > 1) habits.Look($"{who} apart", all.Where(other => other.Who != one).Min(other => Vector2.Distance(other.Place, place)));
        }
    }
}

/// <summary>Records whether hunters come to a noise: how much nearer the nearest one is a while later.</summary>
sealed class NoiseResponse(Habits habits, string what)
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
