using System.Numerics;
using Maps;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>Base class for what a bot thinks and says at one meeting: where it claims to have been, whom it suspects and why, and what it answers.</summary>
abstract class Stance(Guest bot, Gossip gossip, MysteryBots crew)
{
    /// <summary>Where the bot was, or claims to have been, and whom it saw there; null until it is first needed.</summary>
    Claim? mPlace;

    protected Suspect Me { get; } = bot.Me;
    protected Memory Memory { get; } = bot.Memory;
    protected Gossip Gossip { get; } = gossip;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;
    protected Random Chance => Match.Chance;
    protected IEnumerable<Suspect> Others => Memory.Others.Where(other => other.IsPlaying);

    /// <summary>
    /// Where the bot was, or claims to have been. The room doesn't change any more once the bot has told it. The companion is left out as long as the bot
    /// can't name them as its witness.
    /// </summary>
    protected Claim Place
    {
        get
        {
            mPlace ??= InCompany(Gossip.Locate(Me, ClaimKind.Place, AllegedPlace()));
            // The companion may have turned against the bot since.
            bool namesFriend = mPlace.With is { } friend && IsWitness(friend, mPlace.Room);
            return namesFriend ? mPlace : mPlace with { With = null };
        }
    }

    /// <summary>Changes where the bot claims to have been. Its companion is somebody whom it has seen there, if there is one.</summary>
    protected void ChangePlace(Claim place) => mPlace = InCompany(place);

    /// <summary>
    /// Whether the bot can name a player as its witness. It can't if one of them blames the other, or if the player is said to have been in another
    /// room.
    /// </summary>
    bool IsWitness(Suspect friend, string room)
    {
        if (Gossip.NamedBy(Me) == friend || Gossip.HasNamed(friend, Me)) return false;
        return Gossip.RoomOf(friend) is not { } friendsRoom || friendsRoom == room;
    }

    protected bool HasToldPlace => Gossip.AlibiOf(Me) is not null;

    /// <summary>What the bot says if it suspects nobody; null if it has nothing to add to what others have said.</summary>
    protected Claim? Idle()
    {
        // A bot that has reported a body tells whom it has met there.
        if (Gossip.FoundBy(Me) is not null) return Around();
        // "Did anybody else see that?"
        if (Gossip.HasWitness) return new Claim(Me, ClaimKind.AsksWhat) { Wording = Wording.Presses };
        // "I was in the kitchen with Ida" clears two players at once.
        bool canClearTwo = Gossip.RoomOf(Me) is null && Place.With is not null;
        if (canClearTwo && Chance.NextDouble() < Rules.Talk.TellsWhere) return Place;
        bool mayAskSomebody = Gossip.Questions < Rules.Talk.Questions;
        if (mayAskSomebody && Stranger is { } stranger)
        {
            // "You're so quiet, Ida. Who did you see?"
            if (Gossip.IsSilent(stranger)) return new Claim(Me, ClaimKind.AsksSight, stranger) { Wording = Wording.Nudges };
            // "Ida, where were you?"
            return new Claim(Me, ClaimKind.AsksWhere, stranger);
        }
        bool isSomebodyBlamed = Gossip.MostBlamed is not null;
        // "Did nobody see anything?"
        return isSomebodyBlamed ? null : new Claim(Me, ClaimKind.AsksWhat) { Wording = Wording.Wonders };
    }

    /// <summary>
    /// The most suspect of the players of whom nothing is known yet: the bot hasn't seen them lately, and nobody has asked or blamed them or said where
    /// they were. Null if there is none.
    /// </summary>
    Suspect? Stranger
    {
        get
        {
            var unmentioned = Others.Where(other => Gossip.RoomOf(other) is null && !Gossip.IsAsked(other));
            return unmentioned.Where(other => !Memory.SawLately(other, Rules.Suspicion.Lately)).MaxBy(other => Memory.Doubt(other));
        }
    }

    protected virtual Vector2 AllegedPlace() => Me.Place;

    /// <summary>Adds a companion to a claim of where the bot was: somebody whom it has seen there, if there is one.</summary>
    Claim InCompany(Claim place) => place with { With = Memory.SeenIn(place.Where).Except(Memory.Caught).FirstOrDefault() };

    /// <summary>The best that the bot can say against the player for whom it would vote; null if it would skip.</summary>
    public abstract Claim? Case();

    /// <summary>The best that the bot can say against a player; null if there is nothing.</summary>
    protected abstract Claim? Against(Suspect who);

    /// <summary>
    /// Chooses the claim or question that the bot would like to bring up now, even if it has done so before; null if there is none. A devil that invents a
    /// sighting also changes its <see cref="Place"/> to fit, even if the caller then drops the claim.
    /// </summary>
    protected abstract Claim? ChooseNews();

    /// <summary>What the bot says of its own accord; null if there is nothing.</summary>
    public Claim? Testify()
    {
        // A bot that has reported the body first tells where it lay.
        if (Gossip.FoundBy(Me) is not null && !Gossip.IsOld(Body())) return Body();
        Claim? news = ChooseNews();
        if (news is null || IsFickle(news)) return null;
        bool repeatsItself = news.Blames && Gossip.HasNamed(Me, news.Whom!);
        if (repeatsItself) return null;
        bool onlyAgrees = news.Wording == Wording.Told;
        if (onlyAgrees && Gossip.FollowersAgainst(news.Whom!) >= Rules.Talk.Agree) return null;
        return news;
    }

    /// <summary>Whether the bot has been against one player, and would now blame another without having seen anything.</summary>
    bool IsFickle(Claim news) => news is { Blames: true, HasSeen: false } && Gossip.NamedBy(Me) is { IsPlaying: true } named && named != news.Whom;

    /// <summary>Id of the player for whom the bot has voted or would vote now, or "SKIP".</summary>
    public string Vote
    {
        get
        {
            if (Me.Vote.Length > 0) return Me.Vote;
            return Case()?.Whom!.Id ?? Meeting.kSkip;
        }
    }

    public virtual Claim Answer(Claim question) => question.Kind switch
    {
        // "where was Otto?", if he is dead
        ClaimKind.AsksWhere when question.With is { Body: not null } dead => LastSightOf(dead),
        // "were you in the garden?"
        ClaimKind.AsksWhere when question is { IsOffer: true, Room.Length: > 0 } => Confess(question),
        // "where were you?"
        ClaimKind.AsksWhere => TellPlace(),
        // "did you see anybody near Otto in the garden?", if he is dead
        ClaimKind.AsksSight when question is { With.Body: not null, Room.Length: > 0 } => WasIn(question),
        // "did you see Ida?", "who did you see?"
        ClaimKind.AsksSight => question.With is { } about ? SightOf(about) : Sight(),
        // "where was the body?"
        ClaimKind.AsksBody => Body(),
        // "was it you?"
        ClaimKind.AsksGuilt => Defend(question),
        // "why Ida?"
        ClaimKind.AsksWhy => Reason(question),
        // "are you sure?"
        ClaimKind.AsksCertainty => Certainty(question),
        // "who gets your vote?"
        ClaimKind.AsksVote => Intention(question),
        // "why do you skip?"
        ClaimKind.AsksWaiver => Vote == Meeting.kSkip ? new Claim(Me, ClaimKind.Skips) { Wording = Wording.Cautious } : Intention(question),
        // "do you believe Ida?", "do you believe me?"
        ClaimKind.AsksTrust => question.With is { } third ? OpinionOf(third) : TrustIn(question.By),
        // "which of them do you believe?"
        ClaimKind.AsksSide => Case() ?? new Claim(Me, ClaimKind.Undecided),
        // "you saw me, right?"
        ClaimKind.AsksCompany => Confirm(question),
        // "was anybody in the garden?"
        ClaimKind.AsksRoom => WasIn(question),
        ClaimKind.AsksOther => new Claim(Me, ClaimKind.Shrugs),
        // "what do you think of Ida?"
        ClaimKind.AsksWhat when question.With is { IsPlaying: true } third => OpinionOf(third),
        // "what did you see?"
        _ => View(),
    };

    /// <summary>The answer to "are you sure?" and to "you said you were with Otto?"</summary>
    Claim Certainty(Claim question)
    {
        if (question.With is { } friend && HasFallenOutWith(friend)) return Parted(friend);
        bool hasAccusedOrReported = Gossip.NamedBy(Me) is { IsPlaying: true } || Gossip.FoundBy(Me) is not null;
        if (hasAccusedOrReported) return new Claim(Me, ClaimKind.Certain);
        return HasToldPlace ? Place with { Wording = Wording.Again } : new Claim(Me, ClaimKind.Undecided);
    }

    /// <summary>Where the bot was, with words such as "as I said" if it has already told that.</summary>
    Claim TellPlace() => HasToldPlace ? Place with { Wording = Wording.Again } : Place;

    /// <summary>The answer to "do you believe me?"</summary>
    Claim TrustIn(Suspect asker)
    {
        ClaimKind kind = Trusts(asker) switch
        {
            true => ClaimKind.Believes,
            false => ClaimKind.Distrusts,
            null => ClaimKind.Undecided,
        };
        return new Claim(Me, kind, asker);
    }

    /// <summary>What the bot says to somebody who blames it, or asks whether it was the one.</summary>
    public virtual Claim Defend(Claim blame)
    {
        // "was it you?"
        if (blame.IsQuestion) return PlaceClears ? Place with { Wording = Wording.NotMe } : new Claim(Me, ClaimKind.Alibi) { Wording = Wording.No };
        Wording? reason = blame.ReasonOrSelf().Wording;
        // "where were you all the time?"
        if (reason == Wording.Unseen) return TellPlace();
        // "nobody saw you in the kitchen", "I didn't see you"
        if (reason == Wording.Unproven || blame.Kind == ClaimKind.Missed) return Place with { Wording = Wording.Insists };
        // "you were in the kitchen", as the bot says, too
        if (blame.Kind == ClaimKind.Seen && blame.Room == Place.Room) return Place with { Wording = Wording.Admits };
        // "you were in the garden", where the bot was earlier
        bool wasSeenElsewhere = blame.Kind == ClaimKind.Seen || blame.TellsOtherRoom;
        if (wasSeenElsewhere && Memory.Remembers(Me, blame.Where)) return new Claim(Me, ClaimKind.Before);
        // "you weren't in the kitchen"
        if (blame.Denied.Length > 0) return Place with { Wording = Wording.Insists };
        // An accuser can't be named as a witness.
        Suspect? friend = Place.With == blame.By ? null : Place.With;
        return Deny(friend);
    }

    /// <summary>True if it helps the bot to tell where it was: it hasn't done so yet, and wasn't in the room where the victim lies.</summary>
    bool PlaceClears
    {
        get
        {
            if (HasToldPlace) return false;
            if (Gossip.Victim is not { Body: not null } victim) return true;
            return RoomOfBody(victim) != Place.Room;
        }
    }

    /// <summary>The claim that the bot isn't the killer. If it helps, the bot also says where it was.</summary>
    /// <param name="friend">The witness whom the bot names; null if there is none.</param>
    protected Claim Deny(Suspect? friend) =>
        PlaceClears ? Place with { Wording = Wording.Denies, With = friend } : new Claim(Me, ClaimKind.Alibi, With: friend);

    /// <summary>What the bot says to a player's answer, depending on what it has seen itself.</summary>
    public Claim Judge(Claim answer) => Memory.Believes(answer) switch
    {
        true => new Claim(Me, ClaimKind.Clean, answer.By) { Wording = Wording.Confirms },
        false => Liar(answer),
        null => AskOn(answer),
    };

    /// <summary>What the bot asks next after an answer: "was anybody with you?" or "who was it, then?" If there is nothing to ask, it says "OK".</summary>
    Claim AskOn(Claim answer)
    {
        bool tellsPlace = answer.Kind is ClaimKind.Found or ClaimKind.Place;
        // In "I found Otto in the kitchen", With is the victim and no companion.
        bool tellsCompany = answer.IsAlone || (answer.Kind == ClaimKind.Place && answer.With is not null);
        if (tellsPlace && !tellsCompany) return new Claim(Me, ClaimKind.AsksSight, answer.By) { Wording = Wording.Company };
        bool blamesSomebody = Gossip.NamedBy(answer.By) is not null;
        if (answer.Kind == ClaimKind.Alibi && Gossip.IsBlamed(answer.By) && !blamesSomebody)
            return new Claim(Me, ClaimKind.AsksVote, answer.By) { Wording = Wording.Instead };
        return new Claim(Me, ClaimKind.Unsure, answer.By);
    }

    /// <summary>The claim that a player wasn't where they say, because the bot has seen them elsewhere.</summary>
    protected Claim Liar(Claim alibi) => new(Me, ClaimKind.Odd, alibi.By) { Wording = Wording.Lies, Denied = alibi.Where, Room = alibi.Room };

    /// <summary>
    /// Blames a player whom the bot hasn't seen: nobody can confirm where they were, or they haven't even said it. The claim gives no reason if the player
    /// has reported the body or named a companion.
    /// </summary>
    protected Claim Unseen(Suspect who)
    {
        var blame = new Claim(Me, ClaimKind.Odd, who);
        // A player who reported the body was beside it, as everybody knows.
        if (Gossip.FoundBy(who) is not null) return blame;
        Claim? alibi = Gossip.AlibiOf(who);
        if (alibi is null) return blame with { Wording = Wording.Unseen };
        return alibi.With is null ? blame with { Wording = Wording.Unproven, Room = alibi.Room } : blame;
    }

    /// <summary>Whether the bot has seen a player lately. It never contradicts what it has already said about that.</summary>
    bool Saw(Suspect who) => Gossip.SightBy(Me, who)?.HasSeen ?? Memory.SawLately(who, Rules.Suspicion.Lately);

    /// <summary>Whether the bot has said that it was with a player, and blames them now.</summary>
    bool HasFallenOutWith(Suspect friend) => Gossip.NamedBy(Me) == friend && Gossip.MetBy(Me).Contains(friend);

    Claim Parted(Suspect friend) => new(Me, ClaimKind.Odd, friend) { Wording = Wording.Parted };

    /// <summary>What the bot says to a player who claims to have been with it.</summary>
    public virtual Claim Confirm(Claim question)
    {
        Suspect friend = question.By;
        // "Ida was with me at first, but then she left."
        if (HasFallenOutWith(friend)) return Parted(friend);
        // The bot doesn't speak for somebody whom it blames. It repeats what it has seen, or says "I didn't see Ida".
        if (Gossip.HasNamed(Me, friend))
            return Gossip.BlameOf(Me, friend) is { HasSeen: true } blame ? blame : new Claim(Me, ClaimKind.Missed, friend);
        // "Yes, I saw Ida."
        if (Saw(friend)) return new Claim(Me, ClaimKind.Clean, friend) { Wording = Wording.Confirms };
        // "I was there, but earlier."
        if (Memory.HasMet(friend)) return new Claim(Me, ClaimKind.Before, friend);
        // "I didn't see Ida." If the bot has already said that, it admits that it may be wrong: "Then I missed you, Ida."
        bool hasSaidSo = Gossip.SightBy(Me, friend) is not null;
        return hasSaidSo ? new Claim(Me, ClaimKind.Unsure, friend) { Wording = Wording.Concedes } : new Claim(Me, ClaimKind.Missed, friend);
    }

    /// <summary>What the bot says if a player claims to have been in the same room; null if there is nothing.</summary>
    public virtual Claim? Notice(Claim alibi)
    {
        if (Place.Room != alibi.Room) return null;
        bool isAgainstPlayer = Gossip.NamedBy(Me) == alibi.By;
        if (isAgainstPlayer) return null;
        // "Yes, I saw Ida."
        if (Saw(alibi.By)) return new Claim(Me, ClaimKind.Seen, alibi.By) { Wording = Wording.Confirms };
        // The player who reported the body may have entered the room only then. So it means nothing that the bot hasn't seen them there.
        if (alibi.By == Match.Meeting.CalledBy) return null;
        // "I was in the kitchen, too, and didn't see Ida."
        return new Claim(Me, ClaimKind.Missed, alibi.By) { Wording = Wording.Absent, Room = alibi.Room, Where = alibi.Where };
    }

    /// <summary>The answer to "what do you think of Ida?"</summary>
    Claim OpinionOf(Suspect who) => Trusts(who) switch
    {
        true => new Claim(Me, ClaimKind.Clean, who),
        false => Against(who) ?? new Claim(Me, ClaimKind.Undecided),
        null => new Claim(Me, ClaimKind.Undecided),
    };

    /// <summary>Whether the bot may say something that makes this player suspect. Devils spare each other.</summary>
    protected virtual bool MayExpose(Suspect who) => true;

    /// <summary>Whether the bot believes a player; null if it can't tell.</summary>
    protected abstract bool? Trusts(Suspect who);

    /// <summary>The bot's own claim to have seen that a player is a devil or was near the victim; null if the bot hasn't made such a claim.</summary>
    Claim? Encounter
    {
        get
        {
            if (Gossip.BlamedBy(Me) is not { } whom) return null;
            return Gossip.BlameOf(Me, whom) is { Kind: ClaimKind.Did or ClaimKind.Near } told ? told : null;
        }
    }

    /// <summary>The answer to "whom did you see?" A bot that has already mentioned somebody doesn't say that it met nobody.</summary>
    Claim Sight()
    {
        if (Encounter is { } encounter) return encounter;
        Claim company = Company();
        if (company.Kind == ClaimKind.Met) return company;
        return Gossip.SeenBy(Me) ?? company;
    }

    /// <summary>The claim that names up to two players whom the bot has met. If there are none, the claim that it saw nobody.</summary>
    protected Claim Company()
    {
        IEnumerable<Suspect> seen = Gossip.MetBy(Me).Union(Memory.SeenIn(Place.Where));
        // A player who is named beside a body becomes suspect.
        bool hasFoundBody = Gossip.FoundBy(Me) is not null;
        if (hasFoundBody) seen = seen.Where(MayExpose);
        Suspect[] met = [.. seen.Take(2)];
        if (met.Length > 0) return new Claim(Me, ClaimKind.Met, met[0], met.ElementAtOrDefault(1));
        return new Claim(Me, ClaimKind.SawNothing) { Wording = hasFoundBody ? Wording.Alone : null };
    }

    /// <summary>The answer to "what did you see?" and "what do you think?"</summary>
    Claim View()
    {
        if ((Encounter ?? Case()) is { } suspicion) return suspicion;
        Claim? news = ChooseNews();
        // "Ida was in the garden" is an answer. A question or "it wasn't Ida" isn't.
        return news is { Whom: not null, IsQuestion: false, Kind: not ClaimKind.Clean } ? news : Around();
    }

    /// <summary>Says whom the bot met, as <see cref="Company"/> does. If the bot has reported the body, the claim is worded differently.</summary>
    Claim Around()
    {
        Claim met = Company();
        return met.Kind == ClaimKind.Met && Gossip.FoundBy(Me) is not null ? met with { Wording = Wording.Nearby } : met;
    }

    /// <summary>Says where the victim lay, which every bot knows even without having been there. If no body was found, says that the bot saw nothing.</summary>
    Claim Body()
    {
        if (Gossip.Victim is not { Body: { } body } victim) return new Claim(Me, ClaimKind.SawNothing);
        Wording? wording = Gossip.FoundBy(Me) is null ? Wording.BodyPlace : null;
        return Gossip.Locate(Me, ClaimKind.Found, Classic.WalkCheck.PlaceOf(body)) with { With = victim, Wording = wording };
    }

    /// <summary>The answer to "did you see Ida?"</summary>
    Claim SightOf(Suspect who)
    {
        if (who.Body is not null) return SightOfVictim(who);
        // "Ida did it", "I saw Ida near Otto"
        if (Against(who) is { Kind: ClaimKind.Did or ClaimKind.Near } seen) return seen;
        // "I didn't see Ida"
        if (!Saw(who)) return new Claim(Me, ClaimKind.Missed, who);
        // What the bot has already said about her, or else "Ida was in the kitchen"
        return Gossip.SightBy(Me, who) ?? Gossip.Locate(Me, ClaimKind.Seen, Memory[who].Where) with { Whom = who };
    }

    /// <summary>The answer to "did you see anybody near Otto?"</summary>
    Claim SightOfVictim(Suspect dead)
    {
        if (Encounter is { } encounter) return encounter;
        // "I saw Ida near Otto"
        Suspect? near = Others.Where(MayExpose).FirstOrDefault(other => SawNear(other, dead));
        if (near is not null) return new Claim(Me, ClaimKind.Near, near, dead);
        return RoomOfBody(dead) == Place.Room ? Company() : new Claim(Me, ClaimKind.SawNothing);
    }

    /// <summary>Whether the bot has seen a player near a dead one. This doesn't count for the player who reported the body: they had to go there.</summary>
    protected bool SawNear(Suspect who, Suspect dead) => who != Match.Meeting.CalledBy && Memory.WasNear(who, dead);

    /// <summary>Where the bot has last seen the victim alive. The room where the body lies doesn't count.</summary>
    Claim LastSightOf(Suspect dead)
    {
        Claim seen = Gossip.Locate(Me, ClaimKind.Seen, Memory[dead].Where) with { Whom = dead };
        bool wasSeenAlive = Memory.HasMet(dead) && seen.Room != RoomOfBody(dead);
        return wasSeenAlive ? seen : new Claim(Me, ClaimKind.Missed, dead);
    }

    /// <summary>Name of the room in which a victim lies.</summary>
    string RoomOfBody(Suspect dead) => Gossip.Locate(Me, ClaimKind.Found, Classic.WalkCheck.PlaceOf(dead.Body!)).Room;

    /// <summary>The answer to "why Ida?", "why me?" and "why so quiet?"</summary>
    Claim Reason(Claim question)
    {
        // "In the garden, why?", from a player whom the bot has only asked where they were: "I only asked."
        bool hasOnlyAsked = Gossip.HasAsked(Me, question.By) && !Gossip.HasNamed(Me, question.By);
        if (question.With is null && hasOnlyAsked) return new Claim(Me, ClaimKind.Spares, question.By) { Wording = Wording.Asked };
        Suspect? whom = AccusedIn(question);
        // "Why so quiet?"
        if (whom is null || whom == Me) return new Claim(Me, ClaimKind.Undecided) { Wording = Wording.Listens };
        if (Gossip.BlameOf(Me, whom) is { } blame) return blame;
        if (Vote == whom.Id && Against(whom) is { } reason) return reason;
        // "I only asked", "I've nothing against Ida"
        return new Claim(Me, ClaimKind.Spares, whom) { Wording = Gossip.HasAsked(Me, whom) ? Wording.Asked : null };
    }

    /// <summary>The player about whom somebody asks "why?"; null if the bot is against nobody.</summary>
    Suspect? AccusedIn(Claim question)
    {
        // "Why Ida?"
        if (question.With is { } named) return named;
        // "Why me?"
        if (Gossip.BlameOf(Me, question.By) is not null) return question.By;
        // "Why?" is about the player whom the bot has blamed last, or would vote for.
        return Gossip.BlamedBy(Me) ?? Case()?.Whom;
    }

    /// <summary>The answer to "who gets your vote?"</summary>
    Claim Intention(Claim question)
    {
        if (Match.Find(Vote) is { } whom) return IntentionAgainst(whom, question);
        bool hasVotedToSkip = Me.Vote.Length > 0;
        if (hasVotedToSkip) return new Claim(Me, ClaimKind.Skips);
        // The bot doesn't propose to skip while somebody is blamed.
        if (Gossip.MostBlamed is not null) return new Claim(Me, ClaimKind.Undecided);
        // "I'd skip this one", or "skip, then" if somebody has already proposed it
        return new Claim(Me, ClaimKind.Skips) { Wording = Gossip.HasProposedToSkip ? Wording.Assents : Wording.Proposes };
    }

    /// <summary>The answer to "who gets your vote?" if it is a player.</summary>
    Claim IntentionAgainst(Suspect whom, Claim question)
    {
        Wording? yesOrNo = ReplyToOffer(question, whom);
        // "Ida, as I said"
        if (Gossip.HasNamed(Me, whom)) return new Claim(Me, ClaimKind.Votes, whom) { Wording = yesOrNo ?? Wording.Stays };
        // "I've changed my mind: it was Ida"
        bool changesItsMind = Me.Vote.Length == 0 && Gossip.Contradicts(Me, whom.Id);
        if (changesItsMind && Case() is { } reason) return new Claim(Me, ClaimKind.Turns, whom) { Because = reason };
        // "Ida"
        return new Claim(Me, ClaimKind.Votes, whom) { Wording = yesOrNo ?? Wording.Names };
    }

    /// <summary>How the bot begins its answer to "Ida for me, you too?": with yes or no. Null if the question offers nobody.</summary>
    /// <param name="whom">The player for whom the bot votes.</param>
    Wording? ReplyToOffer(Claim question, Suspect whom)
    {
        if (!question.IsOffer || Gossip.NamedBy(question.By) is not { IsPlaying: true } wanted) return null;
        return wanted == whom ? Wording.Agreed : Wording.Contrary;
    }

    /// <summary>The answer to "were you in the garden?"</summary>
    Claim Confess(Claim question)
    {
        // "Yes, I was there."
        if (Place.Room == question.Room) return Place with { Wording = Wording.Admits };
        // "I was there, but earlier", or "no, I was in the kitchen"
        return Memory.Remembers(Me, question.Where) ? new Claim(Me, ClaimKind.Before) : Place with { Wording = Wording.NotMe };
    }

    /// <summary>The answer to "was anybody in the garden?"</summary>
    Claim WasIn(Claim question)
    {
        // "I was."
        if (Place.Room == question.Room) return Place with { Wording = Wording.Present };
        // "I was, but earlier", or "I saw nothing"
        return Memory.Remembers(Me, question.Where) ? new Claim(Me, ClaimKind.Before) { Wording = Wording.Earlier } : new Claim(Me, ClaimKind.SawNothing);
    }
}
