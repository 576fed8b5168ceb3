namespace Server.Rooms;

/// <summary>
/// Decides whether a match waits for clients that are still loading its scene. Slow clients get time to load, but no household can hold up one match
/// after another.
/// </summary>
public sealed class SlowClients(ServerClock clock)
{
    const int kMaxHouseholds = 10_000;

    /// <summary>
    /// Seconds for which others wait at most for the slow clients of a household, that is of one internet connection. Each second, the household regains a
    /// part of a second.
    /// </summary>
    const double kMaxWait = 25, kWaitRegained = 0.03;

    readonly Dictionary<string, Allowance> mHouseholds = [];

    /// <summary>
    /// Whether the match should go on waiting. Must be called once in each step of the room: it counts the time for which a household keeps others waiting.
    /// </summary>
    /// <param name="clients">Household of each client, and whether its scene is open.</param>
    public bool KeepWaiting(IEnumerable<(string Household, bool IsOpen)> clients)
    {
        ILookup<bool, string> households = clients.ToLookup(client => client.IsOpen, client => client.Household);
        bool keepsWaiting = false;
        foreach (string late in households[false].Distinct())
        {
            bool holdsUpOthers = households[true].Any(waiting => waiting != late);
            bool hasTime = true;
            if (holdsUpOthers) hasTime = SpendStep(late);
            keepsWaiting |= hasTime;
        }
        return keepsWaiting;
    }

    /// <summary>Takes the time of one step from the time for which others still wait for a household. Returns false if none is left.</summary>
    bool SpendStep(string household)
    {
        if (mHouseholds.Count > kMaxHouseholds) mHouseholds.Clear();
        if (!mHouseholds.TryGetValue(household, out Allowance? left))
            mHouseholds[household] = left = new Allowance(kWaitRegained, kMaxWait * clock.Speed);
        return left.Takes(RoomLoop.Step.TotalSeconds, clock.Steady);
    }
}
