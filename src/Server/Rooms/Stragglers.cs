namespace Server.Rooms;

/// <summary>
/// Lets a match wait for programs that have no scene yet. The slowest shall have its scene, too, but no household holds up one match after another,
/// whatever its programs say, or when.
/// </summary>
public sealed class Stragglers(ServerClock clock)
{
    const int kMostKnown = 10_000;

    /// <summary>Seconds that other households wait for one, and how much of a second is added to them in each.</summary>
    const double kPatience = 25, kAdded = 0.03;

    readonly Dictionary<string, Allowance> mHouseholds = [];

    /// <summary>To be asked at each step.</summary>
    /// <param name="programs">The household of each, and whether its scene is open.</param>
    public bool KeepWaiting(IEnumerable<(string Household, bool IsOpen)> programs)
    {
        ILookup<bool, string> households = programs.ToLookup(program => program.IsOpen, program => program.Household);
        bool isWorthIt = false;
        foreach (string late in households[false].Distinct()) isWorthIt |= households[true].All(waiting => waiting == late) || IsPatientWith(late);
        return isWorthIt;
    }

    bool IsPatientWith(string household)
    {
        if (mHouseholds.Count > kMostKnown) mHouseholds.Clear();
        if (!mHouseholds.TryGetValue(household, out Allowance? left))
            mHouseholds[household] = left = new Allowance(kAdded, kPatience * clock.Speed);
        return left.Takes(RoomLoop.Step.TotalSeconds, clock.Steady);
    }
}
