namespace Server.Rooms;

/// <summary>
/// Decides whether a match waits for clients that are still loading its scene. Slow clients get time to load, but no household can hold up one match
/// after another.
/// </summary>
public sealed class SlowClients(ServerClock clock)
{
    /// <summary>Greatest number of remembered households. If there are more, all are forgotten to save memory, and have their full time again.</summary>
    const int kMaxHouseholds = 10_000;

    /// <summary>Longest time that the slow clients of a household can keep others waiting, in seconds. A household is one internet connection.</summary>
    const double kMaxWait = 25;

    /// <summary>Seconds of waiting that a household regains each second.</summary>
    const double kWaitRegained = 0.03;

    readonly Dictionary<string, Allowance> mHouseholds = [];

    /// <summary>
    /// Lets the match wait for one more step, and counts that step for each household that keeps others waiting. Must be called once in each step of the
    /// room. Returns false if the match should begin now.
    /// </summary>
    /// <param name="clients">Household of each client, and whether its scene is open.</param>
    public bool WaitOneStep(IEnumerable<(string Household, bool IsOpen)> clients)
    {
        ILookup<bool, string> households = clients.ToLookup(client => client.IsOpen, client => client.Household);
        IEnumerable<string> ready = households[true];
        IEnumerable<string> loading = households[false].Distinct();
        bool keepsWaiting = false;
        foreach (string household in loading)
        {
            bool holdsUpOthers = ready.Any(other => other != household);
            bool hasTime = !holdsUpOthers || SpendStep(household);
            keepsWaiting |= hasTime;
        }
        return keepsWaiting;
    }

    /// <summary>Deducts one step from the time for which others still wait for the household. Returns false if that time is used up.</summary>
    bool SpendStep(string household)
    {
        if (mHouseholds.Count > kMaxHouseholds) mHouseholds.Clear();
        // Clients load in real time, however fast the server's clock runs.
        double maxWait = kMaxWait * clock.Speed;
        if (!mHouseholds.TryGetValue(household, out Allowance? left)) mHouseholds[household] = left = new Allowance(kWaitRegained, maxWait);
        return left.Takes(RoomLoop.Step.TotalSeconds, clock.Steady);
    }
}
