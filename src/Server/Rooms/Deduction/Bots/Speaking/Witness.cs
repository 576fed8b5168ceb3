using System.Numerics;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>What a pumble thinks and says at a meeting: it tells what it has seen, and compares that with what others say.</summary>
/// <param name="voteThreshold">Probability of being a devil at which the bot votes for a player. If this may be the last chance, it needs less.</param>
sealed class Witness(Guest bot, Gossip gossip, MysteryBots crew, double voteThreshold) : Stance(bot, gossip, crew)
{
    /// <summary>Number of seconds before the meeting that count when the bot decides who was with it.</summary>
    const int kCompanySpan = 20;

    public override Claim? Case()
    {
        // Nobody changes their mind twice, unless they have seen a devil.
        bool isDecided = Gossip.HasTurned(Me) && !Memory.Caught.Any();
        if (isDecided && Gossip.NamedBy(Me) is { IsPlaying: true } chosen) return Against(chosen);
        if (MainSuspect is { } suspect && Memory.Doubt(suspect) >= NeededDoubt) return Against(suspect);
        // Without a strong suspicion, the bot sticks to what it has said: that it votes for somebody, or saw them near the victim.
        return Gossip.PledgeOf(Me) is { } pledged ? Against(pledged) : null;
    }

    /// <summary>The player whom the bot has blamed, unless another one is much more suspect. If it has blamed nobody, the most suspect player.</summary>
    Suspect? MainSuspect
    {
        get
        {
            Suspect? worst = Others.MaxBy(other => Memory.Doubt(other));
            if (worst is null || Gossip.BlamedBy(Me) is not { IsPlaying: true } blamed) return worst;
            bool isMuchWorse = Memory.Doubt(worst) >= Rules.Suspicion.Holds * Memory.Doubt(blamed);
            return isMuchWorse ? worst : blamed;
        }
    }

    /// <summary>Least probability of being a devil at which the bot now votes for its main suspect.</summary>
    double NeededDoubt
    {
        get
        {
            // The devils win once they are half of the living. If one wrong vote and the next kill lead to that, a guess is better than nothing.
            int livingAfterMistake = Match.Living.Count() - 2;
            bool isLastChance = 2 * Match.DevilsAsKnown >= livingAfterMistake;
            return isLastChance ? voteThreshold * Rules.Votes.LastChance : voteThreshold;
        }
    }

    protected override Claim Against(Suspect who)
    {
        if (Memory.Caught.Contains(who))
        {
            bool isOfThisDeath = !Memory[who].IsOldNews && Match.Suspects.Any(s => s.Body is not null);
            // "Ida is a devil, I saw it"
            if (!isOfThisDeath) return new Claim(Me, ClaimKind.Did, who) { Wording = Wording.Knows };
            // "Ida killed Otto, I saw it" if the bot has reported Otto's body, otherwise "Ida did it, I saw it"
            return new Claim(Me, ClaimKind.Did, who, With: Gossip.FoundBy(Me));
        }
        // "I saw Ida near Otto"
        if (Gossip.Victim is { } victim && SawNear(who, victim)) return new Claim(Me, ClaimKind.Near, who, victim);
        // "Ida wasn't in the kitchen"
        if (Gossip.AlibiOf(who) is { } alibi && Memory.Believes(alibi) == false) return Liar(alibi);
        var blame = new Claim(Me, ClaimKind.Odd, who);
        // "Otto is right about Ida"
        Suspect? accuser = Gossip.AccusersOf(who).FirstOrDefault(by => by != Me && Memory.Doubt(by) < Memory.Doubt(who));
        if (accuser is not null) return blame with { With = accuser, Wording = Wording.Told };
        // "Ida finds every body"
        if (who == Match.Meeting.CalledBy && Memory[who].Finds > 1) return blame with { Wording = Wording.Finds };
        // "I haven't seen Ida", or just "Ida behaves oddly"
        return Memory.ShareSeen(who, kCompanySpan) == 0 ? Unseen(who) : blame;
    }

    protected override Claim? ChooseNews()
    {
        if (Memory.Caught.FirstOrDefault() is { } devil) return Against(devil);
        List<Suspect> others = [.. Others];
        if (others.Count == 0) return null;
        if (Gossip.Victim is { } victim)
        {
            // "I saw Ida near Otto"
            Suspect? near = others.Find(other => SawNear(other, victim));
            if (near is not null) return new Claim(Me, ClaimKind.Near, near, victim);
            // A player who ran up to the body may have seen more: "Ida, what did you see?"
            Suspect? comer = others.Find(other => !other.IsBot && Gossip.IsAwaited(other) && Memory.CameTo(other, victim));
            if (comer is not null) return new Claim(Me, ClaimKind.AsksWhat, comer);
        }
        // "Ida wasn't in the kitchen"
        Claim? lie = others.Select(Gossip.AlibiOf).FirstOrDefault(alibi => alibi is not null && Memory.Believes(alibi) == false);
        if (lie is not null) return Liar(lie);
        // "Ida was in the kitchen", where the body lies
        if (Gossip.Victim?.Body is { } body && PasserBy(Classic.WalkCheck.PlaceOf(body)) is { } passer) return passer;
        // Somebody has blamed the bot, and everybody waits for its reply.
        if (Gossip.IsBlamed(Me) && Gossip.IsAwaited(Me)) return Deny(friend: Place.With);
        // "It wasn't Ida"
        if (Vouch(others) is { } vouches) return vouches;
        // Only what the bot has seen itself counts here, so that it doesn't pass off as its own what others have said.
        Suspect worst = others.MaxBy(o => Memory.Doubt(o, byOwnEyes: true))!;
        if (Memory.Doubt(worst, byOwnEyes: true) > voteThreshold) return Against(worst);
        return Idle();
    }

    /// <summary>
    /// The claim that the player whom the bot saw longest is innocent. Null if it hasn't seen them long enough, has already named them, or, by chance,
    /// keeps quiet.
    /// </summary>
    Claim? Vouch(List<Suspect> others)
    {
        Suspect friend = others.MaxBy(o => Memory.ShareSeen(o, kCompanySpan))!;
        bool hasNamedThem = Gossip.AlibiOf(Me)?.With == friend || Gossip.NamedBy(Me) == friend;
        bool wasWithThem = Memory.ShareSeen(friend, kCompanySpan) > Rules.Talk.Friend;
        if (hasNamedThem || !wasWithThem) return null;
        if (Chance.NextDouble() >= Rules.Talk.Vouches) return null;
        // "Yes, I saw Ida" if she has already named the bot as her companion
        Wording? confirms = Gossip.AlibiOf(friend)?.With == Me ? Wording.Confirms : null;
        var vouches = new Claim(Me, ClaimKind.Clean, friend) { Wording = confirms };
        return Place.With == friend ? vouches with { Room = Place.Room, Where = Place.Where } : vouches;
    }

    /// <summary>
    /// The claim that somebody came through the victim's room. It proves nothing, but that player will have to answer. Null if the bot has seen nobody
    /// there, or if bots have made enough of these claims.
    /// </summary>
    Claim? PasserBy(Vector2 body)
    {
        if (Gossip.Sightings >= Rules.Talk.Sightings) return null;
        Claim there = Gossip.Locate(Me, ClaimKind.Seen, body);
        var passers = Others.Where(other => other != Match.Meeting.CalledBy && other != Place.With && Memory.Remembers(other, there.Where));
        return passers.Select(other => there with { Whom = other }).FirstOrDefault(seen => !Gossip.IsOld(seen));
    }

    /// <summary>The accusation with which the bot replies to a player whom it has seen kill or use a vent; null for all other players.</summary>
    Claim? Accuse(Suspect whom) => Memory.Caught.Contains(whom) ? new Claim(Me, ClaimKind.Did, whom) { Wording = Wording.You } : null;

    /// <summary>The accusation against a devil whom the bot has caught; null if there is none.</summary>
    Claim? Culprit => Memory.Caught.FirstOrDefault() is { } devil ? Against(devil) : null;

    public override Claim Answer(Claim question)
    {
        if (question.Whom == Me && Accuse(question.By) is { } accusation) return accusation;
        // "who did you see?", "who was near Otto?"
        bool isOfMurder = question is { Kind: ClaimKind.AsksSight, With: null or { Body: not null } };
        if (isOfMurder && Culprit is { } culprit) return culprit;
        return base.Answer(question);
    }

    public override Claim Defend(Claim blame)
    {
        if (Accuse(blame.By) is { } accusation) return accusation;
        // "it was you", "was it you?"
        bool isAboutGuilt = blame.Names || blame.IsQuestion;
        if (isAboutGuilt && Culprit is { } culprit) return culprit;
        return base.Defend(blame);
    }

    protected override bool? Trusts(Suspect who)
    {
        double doubt = Memory.Doubt(who);
        double averageDoubt = Match.DevilsAsKnown / (double)Math.Max(1, Match.Living.Count() - 1);
        if (doubt > Rules.Suspicion.Distrusts * averageDoubt) return false;
        return doubt < Rules.Suspicion.Trusts * averageDoubt ? true : null;
    }
}
