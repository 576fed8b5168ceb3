using System.Numerics;

namespace Server.Rooms.Deduction.Bots;

/// <summary>What a bot has seen with its own eyes and heard at the table, and how much it suspects everybody by that.</summary>
sealed class Memory(MysteryMatch match, Suspect me, BotRules.SuspicionRules rules)
{
    /// <summary>Seconds of the past that it can call to mind.</summary>
    const int kSpan = 40;

    /// <summary>In another order for each bot: who came first into the room is not the first to be blamed whenever several could be.</summary>
    readonly Dictionary<Suspect, Impression> mOthers =
        match.Suspects.SkipWhile(s => s != me).Skip(1).Concat(match.Suspects.TakeWhile(s => s != me)).ToDictionary(s => s, _ => new Impression());

    DateTimeOffset mNextSecond = match.Now;

    public IEnumerable<Suspect> Others => mOthers.Keys;
    public Impression this[Suspect other] => mOthers[other];

    /// <summary>Those it saw do what only devils do.</summary>
    public IEnumerable<Suspect> Caught => mOthers.Where(o => o.Value.IsCaught && o.Key.IsPlaying).Select(o => o.Key);

    public void Look()
    {
        bool isNewSecond = match.Now >= mNextSecond;
        if (isNewSecond) mNextSecond = match.Now + TimeSpan.FromSeconds(1);
        List<Suspect> seen = [.. mOthers.Keys.Where(other => match.Eyes.Sees(me, other))];
        foreach (var (other, impression) in mOthers)
        {
            if (isNewSecond) impression.Seen <<= 1;
            if (!seen.Contains(other)) continue;
            impression.Seen |= 1;
            impression.LastSeen = match.Now;
            impression.Where = other.Place;
            impression.Company = [.. seen.Where(s => s != other && Vector2.Distance(s.Place, other.Place) < rules.Near)];
        }
    }

    public bool SawLately(Suspect other, double seconds) => mOthers[other].LastSeen is { } at && (match.Now - at).TotalSeconds <= seconds;

    /// <summary>The share of the last seconds that somebody spent before its eyes.</summary>
    public double ShareSeen(Suspect other, int seconds) =>
        BitOperations.PopCount(mOthers[other].Seen & ((1UL << Math.Clamp(seconds, 1, kSpan)) - 1)) / (double)Math.Clamp(seconds, 1, kSpan);

    /// <summary>Somebody turned out to be dead: who was near him or his body lately, and who was where I could see him?</summary>
    public void LearnOfDeath(Suspect victim, Suspect? foundBy)
    {
        int since = mOthers[victim].LastSeen is { } at ? (int)Math.Clamp((match.Now - at).TotalSeconds, 5, kSpan - 1) : kSpan - 1;
        foreach (var (other, impression) in mOthers)
        {
            if (!other.IsPlaying) continue;
            if (WasNear(other, victim)) impression.Add(rules.WasNear);
            // Finding one body is bad luck, finding the next one too is odd.
            if (other == foundBy) impression.Add(impression.Finds++ == 0 ? -rules.FoundIt : rules.FindsAgain);
            // Devils do not like to be looked at.
            impression.Add(-Math.Min(rules.Alibi * ShareSeen(other, since), rules.Alibi * 0.8));
        }
    }

    /// <summary>Seen with him just before, or where he lies.</summary>
    public bool WasNear(Suspect other, Suspect victim) =>
        (SawLately(victim, rules.Lately) && mOthers[victim].Company.Contains(other))
        || (victim.Body is { } body && SawLately(other, rules.Lately) && Vector2.Distance(mOthers[other].Where, Classic.Footing.PlaceOf(body)) < rules.Near);

    /// <summary>Words count as much as their speaker is trusted, and one's own eyes count more.</summary>
    public void Hear(Claim claim)
    {
        if (claim.Blames && claim.Whom == me)
        {
            mOthers[claim.By].Add(rules.SeenNear / 2);
            return;
        }
        if (claim.Whom is not { } whom || whom == claim.By || !mOthers.TryGetValue(whom, out Impression? impression)) return;
        if (claim.Kind == ClaimKind.Near && ShareSeen(whom, 20) > 0.8)
        {
            mOthers[claim.By].Add(rules.SeenNear / 2);
            return;
        }
        double trust = Math.Max(0, 1 - 1.3 * Doubt(claim.By));
        impression.Add(trust * claim.Kind switch
        {
            ClaimKind.Did => rules.Accused,
            ClaimKind.Near => rules.SeenNear,
            ClaimKind.Odd => rules.SeenNear / 2,
            ClaimKind.Clean => -rules.Cleared,
            _ => 0,
        });
    }

    /// <summary>How likely it thinks that somebody is a devil: so many there must be, and who is cleared puts the others in a worse light.</summary>
    public double Doubt(Suspect other)
    {
        if (mOthers[other].IsCaught) return 0.99;
        int caught = 0;
        double all = 0;
        foreach (var (who, impression) in mOthers)
        {
            if (!who.IsPlaying) continue;
            if (impression.IsCaught) caught++;
            else all += Math.Exp(impression.Evidence);
        }
        return all == 0 ? 0 : Math.Min(0.98, Math.Max(0, match.DevilsAsKnown - caught) * Math.Exp(mOthers[other].Evidence) / all);
    }

    /// <summary>What a bot remembers of one player.</summary>
    public sealed class Impression
    {
        public double Evidence { get; private set; }
        public bool IsCaught { get; set; }

        /// <summary>Bodies that he reported.</summary>
        public int Finds { get; set; }

        /// <summary>One bit a second, the newest last.</summary>
        public ulong Seen { get; set; }
        public DateTimeOffset? LastSeen { get; set; }
        public Vector2 Where { get; set; }
        public List<Suspect> Company { get; set; } = [];

        public void Add(double evidence) => Evidence = Math.Clamp(Evidence + evidence, -4, 4);
    }
}
