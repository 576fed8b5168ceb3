namespace Server.Rooms;

/// <summary>Households of programs for whose scene a match has waited in vain: the next one begins without them.</summary>
public sealed class Stragglers
{
    const int kMostKnown = 10_000;

    readonly HashSet<string> mHouseholds = [];

    /// <summary>The slowest program shall have its scene, too, but nobody waits for one that is minimised.</summary>
    public bool KeepWaiting(IEnumerable<Occupant> people) => Awaited(people).Any(o => !o.IsReady && !mHouseholds.Contains(o.Visitor!.Place));

    /// <summary>The match begins, with whoever is there.</summary>
    public void Remember(IEnumerable<Occupant> people)
    {
        if (mHouseholds.Count > kMostKnown) mHouseholds.Clear();
        // one program that is there doesn't excuse another that isn't
        foreach (Occupant person in Awaited(people).OrderByDescending(o => o.IsReady))
        {
            if (person.IsReady) mHouseholds.Remove(person.Visitor!.Place);
            else mHouseholds.Add(person.Visitor!.Place);
        }
    }

    static IEnumerable<Occupant> Awaited(IEnumerable<Occupant> people) => people.Where(o => !o.IsSpectator && o.Visitor is not null && o.IsActive);
}
