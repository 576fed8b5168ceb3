using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Server.Rooms;

namespace Server.Tests.Rooms;

/// <summary>What was observed in a match: a value for each habit, such as a count or an average.</summary>
sealed partial class Habits : Dictionary<string, double>
{
    /// <summary>Environment variable that makes the tests update the recorded ranges.</summary>
    const string kRecordVariable = "QUORRELS_RECORD";

    /// <summary>Largest difference that may be due to chance, in standard errors.</summary>
    const double kMaxStandardErrors = 5;

    /// <summary>Share by which a habit may change in any case, because nobody notices it.</summary>
    const double kUnnoticedShare = 0.1;

    /// <summary>How often something may happen in all matches together, if it never did when the file was recorded.</summary>
    const double kMaxNewEvents = 3;

    /// <summary>Distance from a range that is ignored, since it may come from rounding.</summary>
    const double kRounding = 0.001;

    readonly HashSet<(string Habit, object? By)> mGoingOn = [];

    /// <summary>Number of values in the average of each habit. Habits that are counted have no entry.</summary>
    readonly Dictionary<string, int> mLooks = [];

    public void More(string habit, double amount = 1) => this[habit] = this.GetValueOrDefault(habit) + amount;

    /// <summary>Counts something once, however long it goes on.</summary>
    /// <param name="what">Null or false while it doesn't happen.</param>
    /// <param name="by">Who does it, if several can do it at the same time.</param>
    /// <returns>Whether it has just begun.</returns>
    public bool Note(string habit, object? what, object? by = null)
    {
        TryAdd(habit, 0);
        if (what is null or false)
        {
            mGoingOn.Remove((habit, by));
            return false;
        }
        bool hasJustBegun = mGoingOn.Add((habit, by));
        if (hasJustBegun) this[habit]++;
        return hasJustBegun;
    }

    /// <summary>Adds a case to a habit that is a percentage: the cases in which something is true, out of all cases.</summary>
    public void LookWhether(string habit, bool isTrue) => Look(habit, isTrue ? 100 : 0);

    /// <summary>Adds a value to the average of a habit.</summary>
    public void Look(string habit, double value)
    {
        int looks = mLooks.GetValueOrDefault(habit) + 1;
        mLooks[habit] = looks;
        double average = this.GetValueOrDefault(habit);
        this[habit] = average + (value - average) / looks;
    }

    /// <summary>
    /// Fails if the average of a habit over these matches is outside its recorded range. If <see cref="kRecordVariable"/> is set, updates the ranges instead.
    /// </summary>
    /// <returns>All habits with their average.</returns>
    public static string Check(string snapshot, IReadOnlyList<Habits> matches)
    {
        string file = Path.Combine(GameFolders.Content, "../tests/Server.Tests/Journals", $"habits-{snapshot}.txt");
        Dictionary<string, Usual> usual = File.Exists(file) ? File.ReadLines(file).Select(Usual.Parse).ToDictionary(row => row.Habit) : [];
        List<Usual> rows = [.. matches.SelectMany(match => match.Keys).Distinct().Select(habit => Usual.Of(habit, matches))];
        string report = string.Join(", ", rows.Select(row => FormattableString.Invariant($"{row.Habit} {row.Mean:0.0#}")));
        if (Environment.GetEnvironmentVariable(kRecordVariable) is { Length: > 0 })
        {
            File.WriteAllLines(file, rows.Select(row => $"{RangeToRecord(row)}"));
            return report;
        }
        List<string> odd = [];
        foreach (Usual row in rows)
        {
            // A habit that isn't in the file has no range, and is always reported.
            Usual known = usual.GetValueOrDefault(row.Habit, new Usual(row.Habit, Least: double.NaN, Most: double.NaN, Mean: 0));
            if (!known.Has(row.Mean)) odd.Add(FormattableString.Invariant($"{known}, is {row.Mean:0.0##}"));
        }
        foreach (Usual known in usual.Values)
        {
            bool cameUp = rows.Exists(row => row.Habit == known.Habit);
            if (!cameUp && !known.Has(0)) odd.Add($"{known}, never came up");
        }
        Assert.True(odd.Count == 0, $"""
            {Path.GetFileName(file)}
            {string.Join('\n', odd)}
            If that is right from now on: ./test --record BotHabits
            """);
        return report;

        // A range that still fits stays as it is.
        Usual RangeToRecord(Usual row)
        {
            bool isKnown = usual.TryGetValue(row.Habit, out Usual known);
            return isKnown && known.Has(row.Mean) ? known : row;
        }
    }

    /// <summary>The range in which the average of a habit over several matches usually lies.</summary>
    readonly partial record struct Usual(string Habit, double Least, double Most, double Mean)
    {
        public bool Has(double mean) => mean >= Least - kRounding && mean <= Most + kRounding;

        public static Usual Of(string habit, IReadOnlyList<Habits> matches)
        {
            // A match without values for an average is left out. For everything else, a missing habit counts as 0.
            bool isAverage = matches.Any(match => match.mLooks.ContainsKey(habit));
            double[] all = [.. matches.Where(match => match.ContainsKey(habit) || !isAverage).Select(match => match.GetValueOrDefault(habit))];
            double mean = all.Average();
            double variance = all.Sum(value => (value - mean) * (value - mean)) / Math.Max(1, all.Length - 1);
            double error = Math.Sqrt(variance / all.Length);
            double margin = Math.Max(kMaxStandardErrors * error, kUnnoticedShare * Math.Abs(mean));
            if (mean == 0)
            {
                // Percentages are recorded as 0 to 100, not as 0 to 1.
                int valueOfOne = habit.EndsWith("in a hundred", StringComparison.Ordinal) ? 100 : 1;
                margin = kMaxNewEvents / all.Length * valueOfOne;
            }
            // Counts can't be negative, so their range doesn't begin below 0. The range of a negative average begins at the average itself.
            double least = mean < 0 ? mean : Math.Max(mean - margin, 0);
            return new(habit, least, mean + margin, mean);
        }

        public static Usual Parse(string line)
        {
            var row = Row().Match(line);
            return new(row.Groups[1].Value, Least: Number(2), Most: Number(3), Mean: 0);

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

    /// <summary>Where each player was at the last look.</summary>
    readonly Dictionary<object, Vector2> mPlaces = [];
    int mSteps;

    public void Step(IEnumerable<(object Who, Vector2 Place)> people)
    {
        bool isDue = mSteps % kStepsBetweenLooks == 0;
        mSteps++;
        if (!isDue) return;
        var all = people.ToList();
        foreach (var (one, place) in all)
        {
            if (mPlaces.TryGetValue(one, out Vector2 before)) RecordMove(Vector2.Distance(before, place));
            mPlaces[one] = place;
            if (all.Count > 1) habits.Look($"{who} apart", all.Where(other => other.Who != one).Min(other => Vector2.Distance(other.Place, place)));
        }
    }

    void RecordMove(float distance)
    {
        if (distance >= kLeap)
        {
            habits.More($"{who} put somewhere else");
            return;
        }
        bool stands = distance < kMinMove;
        habits.LookWhether($"{who} who stand, in a hundred", stands);
        if (!stands) habits.Look($"pace of {who}", distance / (kStepsBetweenLooks * RoomLoop.Step.TotalSeconds));
    }
}

/// <summary>Records whether hunters come to a noise: how much nearer the nearest one is a while later.</summary>
sealed class NoiseResponse(Habits habits, string what)
{
    const double kSeconds = 5;

    readonly List<(Vector2 Place, float DistanceAtFirst, double Passed)> mSounds = [];
    readonly HashSet<object> mHeard = [];

    public void Step(IEnumerable<(object Sound, Vector2 Place)> sounds, IEnumerable<Vector2> hunters)
    {
        Vector2[] hunterPlaces = [.. hunters];
        if (hunterPlaces.Length == 0) return;
        foreach (var (sound, place) in sounds)
            if (mHeard.Add(sound)) mSounds.Add((place, DistanceOfNearestHunter(place), Passed: 0));
        for (int i = mSounds.Count - 1; i >= 0; i--)
        {
            var sound = mSounds[i] with { Passed = mSounds[i].Passed + RoomLoop.Step.TotalSeconds };
            if (sound.Passed < kSeconds) mSounds[i] = sound;
            else
            {
                habits.Look(what, sound.DistanceAtFirst - DistanceOfNearestHunter(sound.Place));
                mSounds.RemoveAt(i);
            }
        }

        float DistanceOfNearestHunter(Vector2 place) => hunterPlaces.Min(hunter => Vector2.Distance(hunter, place));
    }
}
