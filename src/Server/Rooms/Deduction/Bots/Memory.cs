using System.Numerics;

namespace Server.Rooms.Deduction.Bots;

/// <summary>What a bot has seen with its own eyes and heard at the table, and how much it suspects everybody by that.</summary>
sealed class Memory(MysteryMatch match, Suspect me, BotRules.SuspicionRules rules)
{
    /// <summary>Seconds of the past that it can call to mind.</summary>
    const int kSpan = 40;

    readonly Dictionary<Suspect, Impression> mOthers = match.Suspects.Where(s => s != me).ToDictionary(s => s, _ => new Impression());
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

    /// <summary>Somebody turned out to be dead: who was near him last, and who was where I could see him?</summary>
    public void LearnOfDeath(Suspect victim, Suspect? foundBy)
    {
        double ago = mOthers[victim].LastSeen is { } at ? (match.Now - at).TotalSeconds : double.MaxValue;
        foreach (var (other, impression) in mOthers)
        {
            if (!other.IsPlaying) continue;
            if (ago < kSpan && mOthers[victim].Company.Contains(other)) impression.Add(rules.LastWithVictim * (1 - ago / kSpan));
            if (victim.Body is { } body && SawLately(other, 3) && Vector2.Distance(impression.Where, Classic.Footing.PlaceOf(body)) < rules.Near * 1.5f)
                impression.Add(other == foundBy ? rules.FoundIt : rules.NearBody);
            impression.Add(-rules.Alibi * ShareSeen(other, (int)Math.Min(ago, kSpan / 2)));
        }
    }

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

    /// <summary>How likely it thinks that somebody is a devil.</summary>
    public double Doubt(Suspect other)
    {
        if (mOthers[other].IsCaught) return 0.99;
        int others = match.Living.Count(s => s != me), devils = Math.Max(1, match.DevilsAsKnown);
        double prior = Math.Clamp(devils / (double)Math.Max(1, others), 0.05, 0.9);
        double odds = prior / (1 - prior) * Math.Exp(mOthers[other].Evidence);
        return odds / (1 + odds);
    }

    /// <summary>What a bot remembers of one player.</summary>
    public sealed class Impression
    {
        public double Evidence { get; private set; }
        public bool IsCaught { get; set; }

        /// <summary>One bit a second, the newest last.</summary>
        public ulong Seen { get; set; }
        public DateTimeOffset? LastSeen { get; set; }
        public Vector2 Where { get; set; }
        public List<Suspect> Company { get; set; } = [];

        public void Add(double evidence) => Evidence = Math.Clamp(Evidence + evidence, -4, 4);
    }
}
