using System.Numerics;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>What a bot has seen in the match and heard at meetings, and how much it suspects each player for it.</summary>
sealed class Memory(MysteryMatch match, Suspect me, BotRules.SuspicionRules rules, BotRules.HearsayRules hearsay)
{
    /// <summary>Seconds for which the bot remembers whom it saw, and who was where.</summary>
    const int kMemorySpan = 40;

    /// <summary>Probability of being a devil: for a player whom the bot has caught, and the highest one for anybody else.</summary>
    const double kDoubtIfCaught = 0.99, kMaxDoubt = 0.98;

    /// <summary>Distance by which a player must have come closer to a body to count as running up to it, in world units.</summary>
    const float kLeastApproach = 0.5f;

    /// <summary>Least and greatest number of seconds before the meeting for which the bot checks who was in sight.</summary>
    const int kMinAlibiSpan = 5, kMaxAlibiSpan = kMemorySpan - 1;

    /// <summary>Share of the time that a player must have been in sight for a full alibi.</summary>
    const double kFullAlibi = 0.8;

    /// <summary>
    /// Impressions of all other players, beginning with the one who comes after the bot in the match. If the order were the same for all bots, they would
    /// all blame the first of several who are equally suspect.
    /// </summary>
    readonly OrderedDictionary<Suspect, Impression> mOthers =
        new(OthersInTurn(match.Suspects, me).Select(other => KeyValuePair.Create(other, new Impression())));

    readonly Trail mOwnTrail = new();
    DateTimeOffset mNextSecond = match.Now;

    /// <summary>When the bot last looked round. This doesn't change during a meeting, so that nothing is forgotten there.</summary>
    DateTimeOffset mLookedAt = match.Now;

    static IEnumerable<Suspect> OthersInTurn(IEnumerable<Suspect> all, Suspect me)
    {
        IEnumerable<Suspect> before = all.TakeWhile(suspect => suspect != me);
        IEnumerable<Suspect> after = all.SkipWhile(suspect => suspect != me).Skip(1);
        return after.Concat(before);
    }

    public IEnumerable<Suspect> Others => mOthers.Keys;
    public Impression this[Suspect other] => mOthers[other];

    /// <summary>Living players whom the bot has seen kill or use a vent.</summary>
    public IEnumerable<Suspect> Caught => mOthers.Where(o => o.Value.IsCaught && o.Key.IsPlaying).Select(o => o.Key);

    /// <summary>Notes whom the bot can see, and where they are.</summary>
    public void Look()
    {
        mLookedAt = match.Now;
        bool isNewSecond = match.Now >= mNextSecond;
        if (isNewSecond)
        {
            mNextSecond = match.Now + TimeSpan.FromSeconds(1);
            mOwnTrail.Add(mLookedAt, me.Place);
        }
        List<Suspect> seen = [.. mOthers.Keys.Where(other => match.Eyes.Sees(me, other))];
        foreach (var (other, impression) in mOthers)
        {
            // The lowest bit stands for the current second.
            if (isNewSecond) impression.Seen <<= 1;
            if (!seen.Contains(other)) continue;
            impression.Seen |= 1;
            if (isNewSecond)
            {
                // Here, impression.Where still is the position at the previous sighting. If that was long ago, it doesn't tell where the player comes from.
                impression.Before = SawLately(other, seconds: 1.5) ? impression.Where : other.Place;
                if (!other.WasBroughtHere) impression.Trail.Add(mLookedAt, other.Place);
            }
            impression.LastSeen = match.Now;
            impression.Where = other.Place;
            impression.WasBrought = other.WasBroughtHere;
            impression.Company = [.. seen.Where(s => s != other && !s.WasBroughtHere && Vector2.Distance(s.Place, other.Place) < rules.Near)];
        }
    }

    public bool SawLately(Suspect other, double seconds) => mOthers[other].LastSeen is { } at && (mLookedAt - at).TotalSeconds <= seconds;

    /// <summary>Whether the bot has seen the player at any time that it remembers.</summary>
    public bool HasMet(Suspect other) => ShareSeen(other, kMemorySpan) > 0;

    /// <summary>
    /// Whether the bot has lately seen the player in a place to which they had walked themselves. A place where the game has put them proves nothing.
    /// </summary>
    bool SawWhereTheyWent(Suspect other, double seconds) => SawLately(other, seconds) && !mOthers[other].WasBrought;

    /// <summary>Living players whom the bot has seen in an area just before the meeting, beginning with the one whom it saw longest.</summary>
    public IEnumerable<Suspect> SeenIn(MapShape[] place)
    {
        return mOthers.Keys.Where(WasSeenThere).OrderByDescending(other => ShareSeen(other, kMemorySpan));

        bool WasSeenThere(Suspect other)
        {
            if (!other.IsPlaying || !SawWhereTheyWent(other, rules.Together)) return false;
            return Array.Exists(place, piece => piece.Contains(mOthers[other].Where));
        }
    }

    /// <summary>Share of the last seconds in which the player was in the bot's sight.</summary>
    public double ShareSeen(Suspect other, int seconds)
    {
        int remembered = Math.Clamp(seconds, 1, kMemorySpan);
        ulong lastSeconds = (1UL << remembered) - 1;
        return BitOperations.PopCount(mOthers[other].Seen & lastSeconds) / (double)remembered;
    }

    /// <summary>
    /// Called when a death becomes known. Changes how suspect each living player is: by who was near the victim, who has found the body, and whom the bot
    /// had in sight.
    /// </summary>
    public void LearnOfDeath(Suspect victim, Suspect? foundBy)
    {
        // The murder happened in the time since the bot last saw the victim.
        int secondsUnseen = kMaxAlibiSpan;
        if (mOthers[victim].LastSeen is { } at) secondsUnseen = (int)Math.Clamp((mLookedAt - at).TotalSeconds, kMinAlibiSpan, kMaxAlibiSpan);
        foreach (var (other, impression) in mOthers)
        {
            if (!other.IsPlaying) continue;
            if (WasNear(other, victim)) impression.Add(rules.WasNear);
            // One body is found by chance, but a player who finds another one is suspect.
            if (other == foundBy)
            {
                bool isFirstFind = impression.Finds == 0;
                impression.Finds++;
                impression.Add(isFirstFind ? -rules.FoundIt : rules.FindsAgain);
            }
            // Devils avoid being seen, so those who were in sight are less suspect.
            double shareInSight = Math.Min(ShareSeen(other, secondsUnseen), kFullAlibi);
            impression.Add(-rules.Alibi * shareInSight);
        }
    }

    /// <summary>Whether the bot has lately seen the player with the victim, or at the body without running up to it.</summary>
    public bool WasNear(Suspect other, Suspect victim)
    {
        bool wasWithVictim = SawLately(victim, rules.Lately) && mOthers[victim].Company.Contains(other);
        return wasWithVictim || (WasAtBody(other, victim) && !CameTo(other, victim));
    }

    bool WasAtBody(Suspect other, Suspect victim)
    {
        if (victim.Body is not { } body || !SawWhereTheyWent(other, rules.Lately)) return false;
        return Vector2.Distance(mOthers[other].Where, Classic.WalkCheck.PlaceOf(body)) < rules.Near;
    }

    /// <summary>Whether the bot has seen the player run up to the body, as if to report it. A killer would walk away.</summary>
    public bool CameTo(Suspect other, Suspect victim)
    {
        if (!WasAtBody(other, victim)) return false;
        Vector2 body = Classic.WalkCheck.PlaceOf(victim.Body!);
        float distanceBefore = Vector2.Distance(mOthers[other].Before, body);
        return Vector2.Distance(mOthers[other].Where, body) < distanceBefore - kLeastApproach;
    }

    /// <summary>
    /// Changes the suspicion because of a claim, which counts as much as the speaker is trusted. An accusation that the bot knows to be wrong counts
    /// against the speaker instead.
    /// </summary>
    public void Hear(Claim claim)
    {
        if (claim.Kind is ClaimKind.Place or ClaimKind.Alibi or ClaimKind.Before) HearAnswer(claim);
        if (claim.Whom is not { } whom || whom == claim.By) return;
        // False if the speaker has already blamed the same player.
        bool isNew = true;
        if (claim.Blames) isNew = mOthers[claim.By].Blamed.Add(whom);
        if (whom == me)
        {
            if (claim.Blames) LoseTrustIn(claim.By);
        }
        else if (claim.Denied.Length > 0) HearDenial(claim, whom, isNew);
        else HearStatement(claim, whom, isNew);
    }

    /// <summary>Called when a speaker denies that a player was where they say: "Ida wasn't in the garden".</summary>
    void HearDenial(Claim claim, Suspect whom, bool isNew)
    {
        bool? wasWhereTheySay = WasWhereTheySay(whom, claim.Denied);
        if (wasWhereTheySay == true)
        {
            // "Ida wasn't in the garden but in the cellar." The bot saw her in the garden, but she may have passed through the cellar earlier.
            if (claim.TellsOtherRoom) return;
            if (claim.Blames)
            {
                LoseTrustIn(claim.By);
                return;
            }
        }
        if (IsAboutHelper(claim, whom)) return;
        double weight = wasWhereTheySay == false ? hearsay.CaughtLying : WeightOf(claim, isNew);
        // The player has already said where they were, so repeating it removes no suspicion. But if the speaker has seen them in another room, they can still
        // explain that: they may have been in both.
        bool canAnswer = IsMereSuspicion(claim) && claim.TellsOtherRoom && wasWhereTheySay is null;
        mOthers[whom].Hear(TrustIn(claim.By) * weight, canAnswer);
    }

    /// <summary>Called when a speaker says anything else about a player, such as "I saw Ida near Otto".</summary>
    void HearStatement(Claim claim, Suspect whom, bool isNew)
    {
        bool wasElsewhere = WasThere(whom, claim.Where) == false;
        if (claim.Blames && wasElsewhere)
        {
            LoseTrustIn(claim.By);
            return;
        }
        if (IsAboutHelper(claim, whom)) return;
        mOthers[whom].Hear(TrustIn(claim.By) * WeightOf(claim, isNew), canAnswer: IsMereSuspicion(claim));
    }

    /// <summary>Whether the claim is only that a player was near a body, and the bot has seen that player run up to it. Such a player wanted to help.</summary>
    bool IsAboutHelper(Claim claim, Suspect whom) => claim is { Kind: ClaimKind.Near, With: { } dead } && CameTo(whom, dead);

    /// <summary>
    /// Whether the claim only raises a suspicion, which the accused player can remove by saying where they were, if they haven't said so yet.
    /// </summary>
    static bool IsMereSuspicion(Claim claim) => claim.Kind is ClaimKind.Near or ClaimKind.Odd;

    /// <summary>
    /// Makes the bot suspect a speaker more and trust them less, because they have blamed the bot itself, or another player with a claim that the bot knows to
    /// be wrong.
    /// </summary>
    void LoseTrustIn(Suspect speaker)
    {
        mOthers[speaker].Add(hearsay.Mistaken);
        mOthers[speaker].Trust *= rules.Wrong;
    }

    /// <summary>Whether a player was where they say, which somebody denies. Null if the bot can't tell.</summary>
    bool? WasWhereTheySay(Suspect who, MapShape[] denied)
    {
        if (WasThere(who, denied) is { } wasThere) return wasThere;
        return IsTooFar(who, denied) ? false : null;
    }

    /// <summary>
    /// Called when a player says where they were, or denies something. If the bot has seen that this is true, it drops all suspicion that only waited for an
    /// answer; if it can't tell, a part of it. A wrong room counts little against the player, who may have confused two rooms.
    /// </summary>
    void HearAnswer(Claim claim)
    {
        bool? wasThere = WasThere(claim.By, claim.Where);
        if (wasThere == false) mOthers[claim.By].Add(hearsay.Mistaken);
        else mOthers[claim.By].Excuse(wasThere == true ? 1 : rules.Answered);
    }

    /// <summary>Weight of a claim if the bot has seen nothing that contradicts it.</summary>
    double WeightOf(Claim claim, bool isNew)
    {
        // "Ida wasn't in the kitchen": the bot has seen the speaker there, and so believes that.
        if (!claim.TellsOtherRoom && WasThere(claim.By, claim.Denied) == true) return hearsay.MissedThere;
        bool hasSeenToo = claim.Blames && !claim.TellsOtherRoom && WasThere(claim.Whom!, claim.Where) == true;
        double weight = claim.Kind switch
        {
            // "Ida did it"
            ClaimKind.Did when hasSeenToo || MayHaveSeenMurder(claim.By) => rules.Accused,
            ClaimKind.Did => rules.Accused * rules.Bare,
            // "Otto is right about Ida": a speaker who merely agrees has seen nothing.
            ClaimKind.Odd when claim.Wording == Wording.Told => 0,
            // "I haven't seen Ida", "nobody saw Ida in the kitchen"
            ClaimKind.Odd when claim.Wording is Wording.Unseen or Wording.Unproven => isNew ? hearsay.Unseen : 0,
            // A speaker who has already blamed the player adds nothing by denying their alibi.
            ClaimKind.Near or ClaimKind.Odd when !isNew && claim.Denied.Length > 0 => 0,
            ClaimKind.Near or ClaimKind.Odd => hearsay.Blamed,
            // "I saw Ida there, too", from a bot that knows that she can't have been where she says.
            ClaimKind.Seconds when claim.Denied.Length > 0 => hearsay.CaughtLying,
            // "It wasn't Ida"
            ClaimKind.Clean => -rules.Cleared,
            // "Nobody else saw it, so I skip"
            ClaimKind.OneWord => -hearsay.Hesitation,
            _ => 0,
        };
        return hasSeenToo ? weight + hearsay.SeenToo : weight;
    }

    /// <summary>Whether the speaker may have seen the murder: they have called the meeting, and somebody lies dead.</summary>
    bool MayHaveSeenMurder(Suspect speaker) => speaker == match.Meeting.CalledBy && match.Suspects.Any(s => s.Body is not null);

    /// <summary>Trust in a speaker. It is lower for those who are suspect, have been wrong, or blame more players than there are devils.</summary>
    double TrustIn(Suspect speaker)
    {
        Impression impression = mOthers[speaker];
        int blamed = impression.Blamed.Count(who => who.IsPlaying);
        double innocence = Math.Max(0, 1 - hearsay.Distrust * Doubt(speaker));
        double restraint = Math.Min(1, match.DevilsAsKnown / Math.Max(1.0, blamed));
        return innocence * impression.Trust * restraint;
    }

    /// <summary>Whether a player was in an area just before the meeting; null if the bot can't tell.</summary>
    bool? WasThere(Suspect who, MapShape[] place)
    {
        if (place.Length == 0 || who == me || !SawWhereTheyWent(who, rules.Lately)) return null;
        float away = place.Min(piece => piece.DistanceTo(mOthers[who].Where));
        // Somebody just outside the area counts as being in it, too.
        if (away < rules.Near / 2) return true;
        // The player may have walked there since the bot last saw them, unless it is too far.
        return away > ReachOf(who) ? false : null;
    }

    /// <summary>How far the player may have walked since the bot last saw them, in world units. It is a generous estimate.</summary>
    double ReachOf(Suspect who)
    {
        double secondsUnseen = (mLookedAt - mOthers[who].LastSeen!.Value).TotalSeconds;
        return rules.Near + match.SpeedOf(who) * secondsUnseen;
    }

    /// <summary>Whether the player can't have walked to an area in the time since the bot last saw them.</summary>
    public bool IsTooFar(Suspect who, MapShape[] place)
    {
        // An older sighting is enough here, since the reach grows with the time.
        if (place.Length == 0 || who == me || !SawWhereTheyWent(who, 2 * rules.Lately)) return false;
        Vector2 from = mOthers[who].Where;
        double reach = ReachOf(who);
        return place.All(IsBeyondReach);

        bool IsBeyondReach(MapShape piece)
        {
            // The straight distance often decides, which saves the search for a way.
            if (piece.DistanceTo(from) > reach) return true;
            // If no way is found, the bot can't rule out that the player was there.
            return WayTo(piece, from) is { } way && way > reach;
        }
    }

    /// <summary>Least walking distance to an area; null if no way is found.</summary>
    float? WayTo(MapShape place, Vector2 from)
    {
        List<Vector2> path = [];
        Vector2 middle = place.Bounds.Middle;
        if (match.Map.Walk.Find(from, middle, path) != PathKind.Complete) return null;
        float wayToMiddle = path.Zip(path.Skip(1), Vector2.Distance).Sum();
        // The way may end at the border of the area.
        float radius = place.Corners.Max(corner => Vector2.Distance(corner, middle));
        return wayToMiddle - radius;
    }

    /// <summary>Whether the bot remembers that a player, or the bot itself, was in an area.</summary>
    public bool Remembers(Suspect who, MapShape[] place) => (who == me ? mOwnTrail : mOthers[who].Trail).LedThrough(place, mLookedAt);

    /// <summary>Whether the bot believes a player's word about where they were; null if it can't tell. It also believes those who ran up to a body.</summary>
    public bool? Believes(Claim answer)
    {
        if (WasThere(answer.By, answer.Where) is { } wasThere) return wasThere;
        bool cameToBody = match.Suspects.Any(s => s.Body is not null && CameTo(answer.By, s));
        return cameToBody ? true : null;
    }

    /// <summary>Called when a player's role becomes known. Changes the trust in all who have blamed that player.</summary>
    public void LearnOfRole(Suspect who)
    {
        foreach (Impression impression in mOthers.Values)
        {
            bool hadBlamed = impression.Blamed.Remove(who);
            if (!hadBlamed) continue;
            // A true accusation makes up for all earlier mistakes.
            if (who.IsDevil) impression.Trust = Math.Max(1, impression.Trust) * rules.Right;
            else impression.Trust *= rules.Wrong;
        }
    }

    /// <summary>
    /// Probability that a player is a devil, in the bot's opinion. It depends on all others: there must be a certain number of devils, so clearing
    /// one player makes the rest more suspect.
    /// </summary>
    /// <param name="byOwnEyes">If true, only what the bot has seen counts, not what others have said.</param>
    public double Doubt(Suspect other, bool byOwnEyes = false)
    {
        if (mOthers[other].IsCaught) return kDoubtIfCaught;
        int caught = 0;
        // The weights of evidence are logarithms of odds.
        double oddsOfAll = 0;
        foreach (var (who, impression) in mOthers)
        {
            if (!who.IsPlaying) continue;
            if (impression.IsCaught) caught++;
            else oddsOfAll += Math.Exp(impression.Weight(byOwnEyes));
        }
        if (oddsOfAll == 0) return 0;
        int devilsLeft = Math.Max(0, match.DevilsAsKnown - caught);
        double odds = Math.Exp(mOthers[other].Weight(byOwnEyes));
        return Math.Min(kMaxDoubt, devilsLeft * odds / oddsOfAll);
    }

    /// <summary>Positions of a player, second by second.</summary>
    public sealed class Trail
    {
        readonly Queue<(DateTimeOffset At, Vector2 Where)> mSteps = [];

        public void Add(DateTimeOffset at, Vector2 where)
        {
            mSteps.Enqueue((at, where));
            if (mSteps.Count > kMemorySpan) mSteps.Dequeue();
        }

        public bool LedThrough(MapShape[] place, DateTimeOffset now)
        {
            var remembered = mSteps.Where(step => (now - step.At).TotalSeconds <= kMemorySpan);
            return remembered.Any(step => Array.Exists(place, piece => piece.Contains(step.Where)));
        }
    }

    /// <summary>What a bot remembers of one player.</summary>
    public sealed class Impression
    {
        /// <summary>Limit for the weight of evidence, in favour of the player or against them.</summary>
        const double kMaxWeight = 4;

        /// <summary>Weights of the evidence against the player: seen by the bot, heard from others, and heard but still open to an answer.</summary>
        double mOwnEvidence, mHearsay, mUnanswered;

        /// <summary>True once the bot has seen the player kill or use a vent.</summary>
        public bool IsCaught { get; set; }

        /// <summary>True once a meeting has ended since the bot caught the player.</summary>
        public bool IsOldNews { get; set; }

        /// <summary>Number of bodies that the player has reported.</summary>
        public int Finds { get; set; }

        /// <summary>One bit for each second, set if the player was in sight then. The lowest one is the latest.</summary>
        public ulong Seen { get; set; }
        public DateTimeOffset? LastSeen { get; set; }
        public Vector2 Where { get; set; }

        /// <summary>True if the game had put the player at <see cref="Where"/>, so they hadn't walked there.</summary>
        public bool WasBrought { get; set; }

        /// <summary>Where the player was shortly before they were at <see cref="Where"/>.</summary>
        public Vector2 Before { get; set; }

        /// <summary>Who else was near the player when the bot last saw that player.</summary>
        public List<Suspect> Company { get; set; } = [];
        public Trail Trail { get; } = new();

        /// <summary>Weight of the player's words: 1 at first, higher after a true accusation, lower after a wrong one.</summary>
        public double Trust { get; set; } = 1;

        /// <summary>Players whom this player has blamed, as long as their role isn't known.</summary>
        public HashSet<Suspect> Blamed { get; } = [];

        public double Weight(bool byOwnEyes)
        {
            double evidence = byOwnEyes ? mOwnEvidence : mOwnEvidence + mHearsay + mUnanswered;
            return Math.Clamp(evidence, -kMaxWeight, kMaxWeight);
        }

        /// <summary>Adds evidence from what the bot itself has seen.</summary>
        public void Add(double evidence) => mOwnEvidence = Math.Clamp(mOwnEvidence + evidence, -kMaxWeight, kMaxWeight);

        /// <summary>Adds evidence that the bot has heard from others.</summary>
        /// <param name="canAnswer">True if the player can still remove this evidence with an answer.</param>
        public void Hear(double evidence, bool canAnswer = false)
        {
            if (canAnswer) mUnanswered = Math.Clamp(mUnanswered + evidence, 0, kMaxWeight);
            else mHearsay = Math.Clamp(mHearsay + evidence, -kMaxWeight, kMaxWeight);
        }

        /// <summary>Called when the player has answered for themselves. Removes a share, from 0 to 1, of the evidence that an answer can refute.</summary>
        public void Excuse(double share) => mUnanswered *= 1 - share;
    }
}
