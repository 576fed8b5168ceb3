using System.Numerics;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>What a bot has seen with its own eyes and heard at the table, and how much it suspects everybody by that.</summary>
sealed class Memory(MysteryMatch match, Suspect me, BotRules.SuspicionRules rules, BotRules.HearsayRules hearsay)
{
    /// <summary>Seconds of the past that it can call to mind.</summary>
    const int kSpan = 40;

    /// <summary>In another order for each bot: who came first into the room is not the first to be blamed whenever several could be.</summary>
    readonly Dictionary<Suspect, Impression> mOthers =
        match.Suspects.SkipWhile(s => s != me).Skip(1).Concat(match.Suspects.TakeWhile(s => s != me)).ToDictionary(s => s, _ => new Impression());

    readonly Trail mOwn = new();
    DateTimeOffset mNextSecond = match.Now;

    /// <summary>When it last looked round. At the table nothing grows old.</summary>
    DateTimeOffset mLooked = match.Now;

    public IEnumerable<Suspect> Others => mOthers.Keys;
    public Impression this[Suspect other] => mOthers[other];

    /// <summary>Those it saw do what only devils do.</summary>
    public IEnumerable<Suspect> Caught => mOthers.Where(o => o.Value.IsCaught && o.Key.IsPlaying).Select(o => o.Key);

    public void Look()
    {
        mLooked = match.Now;
        bool isNewSecond = match.Now >= mNextSecond;
        if (isNewSecond) mNextSecond = match.Now + TimeSpan.FromSeconds(1);
        if (isNewSecond) mOwn.Add(mLooked, me.Place);
        List<Suspect> seen = [.. mOthers.Keys.Where(other => match.Eyes.Sees(me, other))];
        foreach (var (other, impression) in mOthers)
        {
            if (isNewSecond) impression.Seen <<= 1;
            if (!seen.Contains(other)) continue;
            impression.Seen |= 1;
            if (isNewSecond)
            {
                impression.Before = SawLately(other, 1.5) ? impression.Where : other.Place;
                if (!other.WasBroughtHere) impression.Trail.Add(mLooked, other.Place);
            }
            impression.LastSeen = match.Now;
            impression.Where = other.Place;
            impression.WasBrought = other.WasBroughtHere;
            impression.Company = [.. seen.Where(s => s != other && !s.WasBroughtHere && Vector2.Distance(s.Place, other.Place) < rules.Near)];
        }
    }

    public bool SawLately(Suspect other, double seconds) => mOthers[other].LastSeen is { } at && (mLooked - at).TotalSeconds <= seconds;

    /// <summary>It saw him at some time that it can call to mind.</summary>
    public bool HasMet(Suspect other) => ShareSeen(other, kSpan) > 0;

    /// <summary>The same, where he had gone himself: that the game has put somebody somewhere says nothing about him.</summary>
    bool SawByHimself(Suspect other, double seconds) => SawLately(other, seconds) && !mOthers[other].WasBrought;

    /// <summary>Those it saw at a place just before the meeting, who was longest before its eyes first.</summary>
    public IEnumerable<Suspect> SeenIn(MapShape[] place) => mOthers.Keys
        .Where(other => other.IsPlaying && SawByHimself(other, rules.Together) && Array.Exists(place, piece => piece.Contains(mOthers[other].Where)))
        .OrderByDescending(other => ShareSeen(other, kSpan));

    /// <summary>The share of the last seconds that somebody spent before its eyes.</summary>
    public double ShareSeen(Suspect other, int seconds) =>
        BitOperations.PopCount(mOthers[other].Seen & ((1UL << Math.Clamp(seconds, 1, kSpan)) - 1)) / (double)Math.Clamp(seconds, 1, kSpan);

    /// <summary>Somebody turned out to be dead: who was near him or his body lately, and who was where I could see him?</summary>
    public void LearnOfDeath(Suspect victim, Suspect? foundBy)
    {
        int since = mOthers[victim].LastSeen is { } at ? (int)Math.Clamp((mLooked - at).TotalSeconds, 5, kSpan - 1) : kSpan - 1;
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
        (SawLately(victim, rules.Lately) && mOthers[victim].Company.Contains(other)) || (WasAtBody(other, victim) && !CameTo(other, victim));

    bool WasAtBody(Suspect other, Suspect victim) =>
        victim.Body is { } body && SawByHimself(other, rules.Lately) && Vector2.Distance(mOthers[other].Where, Classic.Footing.PlaceOf(body)) < rules.Near;

    /// <summary>Who runs up to somebody who lies dead wants to call the others: a killer walks away.</summary>
    public bool CameTo(Suspect other, Suspect victim)
    {
        if (!WasAtBody(other, victim)) return false;
        Vector2 body = Classic.Footing.PlaceOf(victim.Body!);
        return Vector2.Distance(mOthers[other].Where, body) < Vector2.Distance(mOthers[other].Before, body) - 0.5f;
    }

    /// <summary>Words count as much as their speaker is trusted, and one's own eyes count more.</summary>
    public void Hear(Claim claim)
    {
        if (claim.Kind is ClaimKind.Place or ClaimKind.Alibi or ClaimKind.Before) HearAnswer(claim);
        if (claim.Whom is not { } whom || whom == claim.By) return;
        bool isNew = !claim.Blames || mOthers[claim.By].Blamed.Add(whom);
        bool? wasWhereHeSays = WasThere(whom, claim.Denied) ?? (IsTooFar(whom, claim.Denied) ? false : null);
        // the accused may have passed through that other room earlier
        if (whom != me && wasWhereHeSays == true && claim.TellsOtherRoom) return;
        if (claim.Blames && IsKnownToBeWrong(claim, whom, wasWhereHeSays))
        {
            mOthers[claim.By].Add(hearsay.Mistaken);
            mOthers[claim.By].Trust *= rules.Wrong;
            return;
        }
        // who ran up to somebody dead wanted to help
        if (whom == me || (claim is { Kind: ClaimKind.Near, With: { } dead } && CameTo(whom, dead))) return;
        double weight = wasWhereHeSays == false ? hearsay.CaughtLying
            // both say that they were there, and it has seen only the speaker
            : !claim.TellsOtherRoom && WasThere(claim.By, claim.Denied) == true ? hearsay.MissedThere
            : WeightOf(claim, isNew);
        bool canAnswer = claim.Kind is ClaimKind.Near or ClaimKind.Odd && (claim.Denied.Length == 0 || (claim.TellsOtherRoom && wasWhereHeSays is null));
        mOthers[whom].Hear(TrustIn(claim.By) * weight, canAnswer);
    }

    /// <summary>Where somebody says that he was himself: who was seen elsewhere may have mixed up two rooms.</summary>
    void HearAnswer(Claim claim)
    {
        bool? wasThere = WasThere(claim.By, claim.Where);
        if (wasThere == false) mOthers[claim.By].Add(hearsay.Mistaken);
        else mOthers[claim.By].Excuse(wasThere == true ? 1 : rules.Answered);
    }

    bool IsKnownToBeWrong(Claim claim, Suspect whom, bool? wasWhereHeSays) =>
        whom == me || wasWhereHeSays == true || (!claim.TellsOtherRoom && WasThere(whom, claim.Where) == false);

    /// <summary>What a claim weighs that its own eyes have nothing to say against.</summary>
    double WeightOf(Claim claim, bool isNew)
    {
        bool hasSeenToo = claim.Blames && !claim.TellsOtherRoom && WasThere(claim.Whom!, claim.Where) == true;
        double weight = claim.Kind switch
        {
            ClaimKind.Did => rules.Accused * (hasSeenToo || HasSeenMurder(claim.By) ? 1 : rules.Bare),
            // who only agrees has seen nothing himself
            ClaimKind.Odd when claim.Wording == Wording.Told => 0,
            ClaimKind.Odd when claim.Wording is Wording.Unseen or Wording.Unproven => isNew ? hearsay.Unseen : 0,
            ClaimKind.Near or ClaimKind.Odd => isNew || claim.Denied.Length == 0 ? hearsay.Blamed : 0,
            // he knows that the other one can't have got to where he says that he was
            ClaimKind.Seconds when claim.Denied.Length > 0 => hearsay.CaughtLying,
            ClaimKind.Clean => -rules.Cleared,
            ClaimKind.OneWord => -hearsay.Hesitation,
            _ => 0,
        };
        return hasSeenToo ? weight + hearsay.SeenToo : weight;
    }

    /// <summary>Who calls everybody when somebody lies dead may well know by whose hand.</summary>
    bool HasSeenMurder(Suspect speaker) => speaker == match.Meeting.CalledBy && match.Suspects.Any(s => s.Body is not null);

    /// <summary>Who is a devil himself or was wrong before is believed less, and so is who blames one after the other.</summary>
    double TrustIn(Suspect speaker)
    {
        Impression impression = mOthers[speaker];
        int blamed = impression.Blamed.Count(who => who.IsPlaying);
        return Math.Max(0, 1 - hearsay.Distrust * Doubt(speaker)) * impression.Trust * Math.Min(1, match.DevilsAsKnown / Math.Max(1.0, blamed));
    }

    /// <summary>Whether somebody was at a place just before the meeting; null when it can't tell.</summary>
    bool? WasThere(Suspect who, MapShape[] place)
    {
        if (place.Length == 0 || who == me || !SawByHimself(who, rules.Lately)) return null;
        float away = place.Min(piece => piece.DistanceTo(mOthers[who].Where));
        if (away < rules.Near / 2) return true;
        double since = (mLooked - mOthers[who].LastSeen!.Value).TotalSeconds;
        return away > rules.Near + match.SpeedOf(who) * since ? false : null;
    }

    /// <summary>From where it saw him last nobody can have walked to that place in the time.</summary>
    public bool IsTooFar(Suspect who, MapShape[] place)
    {
        if (place.Length == 0 || who == me || !SawByHimself(who, 2 * rules.Lately)) return false;
        Vector2 from = mOthers[who].Where;
        double reach = rules.Near + match.SpeedOf(who) * (mLooked - mOthers[who].LastSeen!.Value).TotalSeconds;
        return place.All(piece => piece.DistanceTo(from) > reach || WayTo(piece, from) > reach);
    }

    /// <summary>At least so far it is on foot.</summary>
    float WayTo(MapShape place, Vector2 from)
    {
        List<Vector2> corners = [];
        Vector2 middle = place.Bounds.Middle;
        if (match.Map.Walk.Find(from, middle, corners) != PathKind.Complete) return 0;
        return corners.Zip(corners.Skip(1), Vector2.Distance).Sum() - place.Corners.Max(corner => Vector2.Distance(corner, middle));
    }

    /// <summary>Whether it saw him there some time before the meeting.</summary>
    public bool Remembers(Suspect who, MapShape[] place) => (who == me ? mOwn : mOthers[who].Trail).LedThrough(place, mLooked);

    /// <summary>Whether his own eyes speak for what somebody says of himself; null when they say nothing.</summary>
    public bool? Believes(Claim answer) =>
        WasThere(answer.By, answer.Where) ?? (match.Suspects.Any(s => s.Body is not null && CameTo(answer.By, s)) ? true : null);

    /// <summary>What somebody really was has come out: those who blamed him were right or wrong.</summary>
    public void LearnOfRole(Suspect who)
    {
        foreach (Impression impression in mOthers.Values)
            if (impression.Blamed.Remove(who)) impression.Trust = who.IsDevil ? Math.Max(1, impression.Trust) * rules.Right : impression.Trust * rules.Wrong;
    }

    /// <summary>How likely it thinks that somebody is a devil: so many there must be, and who is cleared puts the others in a worse light.</summary>
    /// <param name="byOwnEyes">As if nobody had said anything.</param>
    public double Doubt(Suspect other, bool byOwnEyes = false)
    {
        if (mOthers[other].IsCaught) return 0.99;
        int caught = 0;
        double all = 0;
        foreach (var (who, impression) in mOthers)
        {
            if (!who.IsPlaying) continue;
            if (impression.IsCaught) caught++;
            else all += Math.Exp(impression.Weight(byOwnEyes));
        }
        return all == 0 ? 0 : Math.Min(0.98, Math.Max(0, match.DevilsAsKnown - caught) * Math.Exp(mOthers[other].Weight(byOwnEyes)) / all);
    }

    /// <summary>Where somebody was, second by second.</summary>
    public sealed class Trail
    {
        readonly Queue<(DateTimeOffset At, Vector2 Where)> mSteps = [];

        public void Add(DateTimeOffset at, Vector2 where)
        {
            mSteps.Enqueue((at, where));
            if (mSteps.Count > kSpan) mSteps.Dequeue();
        }

        public bool LedThrough(MapShape[] place, DateTimeOffset now) =>
            mSteps.Any(step => (now - step.At).TotalSeconds <= kSpan && Array.Exists(place, piece => piece.Contains(step.Where)));
    }

    /// <summary>What a bot remembers of one player.</summary>
    public sealed class Impression
    {
        double mSeen, mHeard, mAsked;

        public bool IsCaught { get; set; }

        /// <summary>He was caught before the last meeting.</summary>
        public bool IsOldNews { get; set; }

        /// <summary>Bodies that he reported.</summary>
        public int Finds { get; set; }

        /// <summary>One bit a second, the newest last.</summary>
        public ulong Seen { get; set; }
        public DateTimeOffset? LastSeen { get; set; }
        public Vector2 Where { get; set; }

        /// <summary>The game had put him there.</summary>
        public bool WasBrought { get; set; }

        /// <summary>Where he was a second earlier.</summary>
        public Vector2 Before { get; set; }
        public List<Suspect> Company { get; set; } = [];
        public Trail Trail { get; } = new();

        /// <summary>How far his word goes: 1 as long as nothing speaks for it or against it.</summary>
        public double Trust { get; set; } = 1;

        /// <summary>On whom he has put the blame, as long as nobody knows whether he was right.</summary>
        public HashSet<Suspect> Blamed { get; } = [];

        public double Weight(bool byOwnEyes) => Math.Clamp(byOwnEyes ? mSeen : mSeen + mHeard + mAsked, -4, 4);

        public void Add(double evidence) => mSeen = Math.Clamp(mSeen + evidence, -4, 4);

        /// <param name="canAnswer">It proves nothing as long as he has something to say to it.</param>
        public void Hear(double evidence, bool canAnswer = false)
        {
            if (canAnswer) mAsked = Math.Clamp(mAsked + evidence, 0, 4);
            else mHeard = Math.Clamp(mHeard + evidence, -4, 4);
        }

        /// <summary>He has answered: that takes away a share of what was asked.</summary>
        public void Excuse(double share) => mAsked *= 1 - share;
    }
}
