using System.Numerics;
using Maps;

namespace Server.Rooms.Deduction.Bots.Speaking;

/// <summary>What one bot is about at this meeting: where he says that he was, whom he suspects and why, and so what he tells, answers and votes.</summary>
abstract class Stance(Guest bot, Gossip gossip, Crew crew)
{
    Claim? mPlace;

    protected Suspect Me { get; } = bot.Me;
    protected Memory Memory { get; } = bot.Memory;
    protected Gossip Gossip { get; } = gossip;
    protected MysteryMatch Match { get; } = crew.Match;
    protected BotRules Rules { get; } = crew.Rules;
    protected Random Chance => Match.Chance;
    protected IEnumerable<Suspect> Others => Memory.Others.Where(other => other.IsPlaying);

    /// <summary>Where he was, or wants to have been: said once, and the same to the end.</summary>
    protected Claim Place
    {
        get
        {
            mPlace ??= InCompany(Gossip.Locate(Me, ClaimKind.Place, AllegedPlace()));
            // whom he blames can't speak for him, nor who blames him, nor who was elsewhere as they all know
            return mPlace.With is { } friend
                && (Gossip.NamedBy(Me) == friend || Gossip.HasNamed(friend, Me) || (Gossip.RoomOf(friend) ?? mPlace.Room) != mPlace.Room)
                ? mPlace with { With = null } : mPlace;
        }
        set => mPlace = InCompany(value);
    }

    protected bool HasToldPlace => Gossip.AlibiOf(Me) is not null;

    /// <summary>What somebody says who suspects nobody. When others have said all that there is to say, he is silent.</summary>
    protected Claim? Idle()
    {
        // who has found somebody tells whom he met there
        if (Gossip.FoundBy(Me) is not null)
            return Around();
        var wonders = new Claim(Me, ClaimKind.AsksWhat) { Wording = Gossip.HasWitness ? Wording.Presses : Wording.Wonders };
        if (Gossip.HasWitness) return wonders;
        // that clears two at once
        if (Gossip.RoomOf(Me) is null && Place.With is not null && Chance.NextDouble() < Rules.Talk.TellsWhere) return Place;
        if (Gossip.Questions >= Rules.Talk.Questions || Stranger is not { } stranger) return Gossip.MostBlamed is null ? wonders : null;
        return Gossip.IsSilent(stranger) ? new Claim(Me, ClaimKind.AsksSight, stranger) { Wording = Wording.Nudges }
            : new Claim(Me, ClaimKind.AsksWhere, stranger);
    }

    /// <summary>Of whom he knows least: not seen lately, and not a word of where he was.</summary>
    Suspect? Stranger => Others.Where(other => Gossip.RoomOf(other) is null && !Gossip.IsAsked(other) && !Memory.SawLately(other, Rules.Suspicion.Lately))
        .MaxBy(other => Memory.Doubt(other));

    protected virtual Vector2 AllegedPlace() => Me.Place;

    /// <summary>Who was there too, if his eyes did not fail him.</summary>
    protected virtual Claim InCompany(Claim place) => place with { With = Memory.SeenIn(place.Where).Except(Memory.Caught).FirstOrDefault() };

    /// <summary>Whom he holds for a devil, with the best that he can say against him; null when he knows nothing that is worth a vote.</summary>
    public abstract Claim? Case();

    /// <summary>The best that he can say against that one, if anything.</summary>
    protected abstract Claim? Against(Suspect who);

    /// <summary>Something that he has not told yet and that matters to the others; null when there is nothing.</summary>
    protected abstract Claim? News();

    /// <summary>What he says of his own accord.</summary>
    public Claim? Testify()
    {
        if (Gossip.FoundBy(Me) is not null && !Gossip.IsOld(Body())) return Body();
        if (News() is not { } news || IsFickle(news) || (news.Blames && Gossip.HasNamed(Me, news.Whom!))) return null;
        bool onlyAgrees = news.Wording == Wording.Told;
        return onlyAgrees && Gossip.FollowersAgainst(news.Whom!) >= Rules.Talk.Agree ? null : news;
    }

    /// <summary>He is for one and would suddenly distrust another, without having seen anything.</summary>
    bool IsFickle(Claim news) => news is { Blames: true, HasSeen: false } && Gossip.NamedBy(Me) is { IsPlaying: true } named && named != news.Whom;

    /// <summary>As he has voted, or would vote now.</summary>
    public string Vote => Me.Vote.Length > 0 ? Me.Vote : Case()?.Whom!.Id ?? Meeting.kSkip;

    public virtual Claim Answer(Claim question) => question.Kind switch
    {
        ClaimKind.AsksWhere when question.With is { Body: not null } dead => LastSightOf(dead),
        ClaimKind.AsksWhere when question is { IsOffer: true, Room.Length: > 0 } => Confess(question),
        ClaimKind.AsksWhere => HasToldPlace ? Place with { Wording = Wording.Again } : Place,
        ClaimKind.AsksSight when question is { With.Body: not null, Room.Length: > 0 } => WasIn(question),
        ClaimKind.AsksSight => question.With is { } about ? SightOf(about) : Sight(),
        ClaimKind.AsksBody => Body(),
        ClaimKind.AsksGuilt => Defend(question),
        ClaimKind.AsksWhy => Reason(question),
        ClaimKind.AsksCertainty when question.With is { } friend && HasFallenOutWith(friend) => Parted(friend),
        ClaimKind.AsksCertainty when Gossip.NamedBy(Me) is { IsPlaying: true } || Gossip.FoundBy(Me) is not null => new Claim(Me, ClaimKind.Certain),
        ClaimKind.AsksCertainty => HasToldPlace ? Place with { Wording = Wording.Again } : new Claim(Me, ClaimKind.Undecided),
        ClaimKind.AsksVote => Intention(question),
        ClaimKind.AsksWaiver => Vote == Meeting.kSkip ? new Claim(Me, ClaimKind.Skips) { Wording = Wording.Cautious } : Intention(question),
        ClaimKind.AsksTrust => question.With is { } third ? OpinionOf(third) : new Claim(Me, Trusts(question.By) switch
        {
            true => ClaimKind.Believes,
            false => ClaimKind.Distrusts,
            null => ClaimKind.Undecided,
        }, question.By),
        ClaimKind.AsksSide => Case() ?? new Claim(Me, ClaimKind.Undecided),
        ClaimKind.AsksCompany => Confirm(question),
        ClaimKind.AsksRoom => WasIn(question),
        ClaimKind.AsksOther => new Claim(Me, ClaimKind.Shrugs),
        ClaimKind.AsksWhat when question.With is { IsPlaying: true } third => OpinionOf(third),
        _ => View(),
    };

    /// <summary>What he says to who blames him, or only wants to know.</summary>
    public virtual Claim Defend(Claim blame)
    {
        if (blame.IsQuestion) return PlaceClears ? Place with { Wording = Wording.NotMe } : new Claim(Me, ClaimKind.Alibi) { Wording = Wording.No };
        Wording? reason = (blame.Because ?? blame).Wording;
        if (reason == Wording.Unseen) return HasToldPlace ? Place with { Wording = Wording.Again } : Place;
        if (reason == Wording.Unproven || blame.Kind == ClaimKind.Missed) return Place with { Wording = Wording.Insists };
        if (blame.Kind == ClaimKind.Seen && blame.Room == Place.Room) return Place with { Wording = Wording.Admits };
        if (blame.Kind == ClaimKind.Seen && Memory.Remembers(Me, blame.Where)) return new Claim(Me, ClaimKind.Before);
        if (blame.TellsOtherRoom && Memory.Remembers(Me, blame.Where)) return new Claim(Me, ClaimKind.Before);
        if (blame.Denied.Length > 0) return Place with { Wording = Wording.Insists };
        // whoever blames him is no witness for him
        Suspect? friend = Place.With == blame.By ? null : Place.With;
        return Deny(friend);
    }

    /// <summary>He has not told yet where he was, and it was not where the victim lies.</summary>
    bool PlaceClears => !HasToldPlace
        && (Gossip.Victim?.Body is not { } body || Gossip.Locate(Me, ClaimKind.Found, Classic.Footing.PlaceOf(body)).Room != Place.Room);

    /// <param name="friend">Who can speak for him.</param>
    protected Claim Deny(Suspect? friend) =>
        PlaceClears ? Place with { Wording = Wording.Denies, With = friend } : new Claim(Me, ClaimKind.Alibi, null, friend);

    /// <summary>What he says to a player's answer, by what he has seen himself.</summary>
    public Claim Judge(Claim answer) => Memory.Believes(answer) switch
    {
        true => new Claim(Me, ClaimKind.Clean, answer.By) { Wording = Wording.Confirms },
        false => Liar(answer),
        null => AskOn(answer),
    };

    /// <summary>What he wants to know next from who has told him something.</summary>
    Claim AskOn(Claim answer) => answer.Kind switch
    {
        ClaimKind.Found or ClaimKind.Place when !answer.IsAlone && (answer.With is null || answer.Kind == ClaimKind.Found) =>
            new Claim(Me, ClaimKind.AsksSight, answer.By) { Wording = Wording.Company },
        ClaimKind.Alibi when Gossip.IsBlamed(answer.By) && Gossip.NamedBy(answer.By) is null =>
            new Claim(Me, ClaimKind.AsksVote, answer.By) { Wording = Wording.Instead },
        _ => new Claim(Me, ClaimKind.Unsure, answer.By),
    };

    /// <summary>He was not where he says: I saw him elsewhere.</summary>
    protected Claim Liar(Claim alibi) => new(Me, ClaimKind.Odd, alibi.By) { Wording = Wording.Lies, Denied = alibi.Where, Room = alibi.Room };

    /// <summary>Nobody speaks for what he says of himself, or he has said nothing yet.</summary>
    protected Claim Unseen(Suspect who) => Gossip.AlibiOf(who) switch
    {
        _ when Gossip.FoundBy(who) is not null => new Claim(Me, ClaimKind.Odd, who),
        null => new Claim(Me, ClaimKind.Odd, who) { Wording = Wording.Unseen },
        { With: null } alibi => new Claim(Me, ClaimKind.Odd, who) { Wording = Wording.Unproven, Room = alibi.Room },
        _ => new Claim(Me, ClaimKind.Odd, who),
    };

    /// <summary>Whether he has seen him lately; once he has said so or not, he stays with that.</summary>
    bool Saw(Suspect who) => Gossip.SightBy(Me, who)?.HasSeen ?? Memory.SawLately(who, Rules.Suspicion.Lately);

    /// <summary>He has said that they were together, and blames him now.</summary>
    bool HasFallenOutWith(Suspect friend) => Gossip.NamedBy(Me) == friend && Gossip.MetBy(Me).Contains(friend);

    Claim Parted(Suspect friend) => new(Me, ClaimKind.Odd, friend) { Wording = Wording.Parted };

    /// <summary>That somebody was with him, as that one says.</summary>
    public virtual Claim Confirm(Claim question)
    {
        if (HasFallenOutWith(question.By)) return Parted(question.By);
        // nobody speaks for whom he blames
        if (Gossip.HasNamed(Me, question.By))
            return Gossip.BlameOf(Me, question.By) is { HasSeen: true } blame ? blame : new Claim(Me, ClaimKind.Missed, question.By);
        if (Saw(question.By)) return new Claim(Me, ClaimKind.Clean, question.By) { Wording = Wording.Confirms };
        if (Memory.HasMet(question.By)) return new Claim(Me, ClaimKind.Before, question.By);
        // nobody denies the same twice to who was there
        return Gossip.SightBy(Me, question.By) is null ? new Claim(Me, ClaimKind.Missed, question.By)
            : new Claim(Me, ClaimKind.Unsure, question.By) { Wording = Wording.Concedes };
    }

    /// <summary>He says that he was where I was, too.</summary>
    public virtual Claim? Notice(Claim alibi)
    {
        if (Place.Room != alibi.Room || Gossip.NamedBy(Me) == alibi.By) return null;
        if (Saw(alibi.By)) return new Claim(Me, ClaimKind.Seen, alibi.By) { Wording = Wording.Confirms };
        // who came and found somebody there has been seen by nobody before
        return alibi.By == Match.Meeting.CalledBy ? null
            : new Claim(Me, ClaimKind.Missed, alibi.By) { Wording = Wording.Absent, Room = alibi.Room, Where = alibi.Where };
    }

    Claim OpinionOf(Suspect who) => Trusts(who) switch
    {
        true => new Claim(Me, ClaimKind.Clean, who),
        false => Against(who) ?? new Claim(Me, ClaimKind.Undecided),
        null => new Claim(Me, ClaimKind.Undecided),
    };

    /// <summary>He has no reason to be silent about him.</summary>
    protected virtual bool MayExpose(Suspect who) => true;

    /// <summary>Null when he can't tell.</summary>
    protected abstract bool? Trusts(Suspect who);

    /// <summary>Whom he says that he saw beside the victim.</summary>
    Claim? Encounter => Gossip.BlamedBy(Me) is { } whom && Gossip.BlameOf(Me, whom) is { Kind: ClaimKind.Did or ClaimKind.Near } told ? told : null;

    /// <summary>Who has told of somebody does not say afterwards that he met nobody.</summary>
    Claim Sight() => Encounter ?? (Company() is { Kind: ClaimKind.Met } met ? met : Gossip.SeenBy(Me) ?? Company());

    /// <summary>Whom he met where he was.</summary>
    protected Claim Company()
    {
        IEnumerable<Suspect> seen = Gossip.MetBy(Me).Union(Memory.SeenIn(Place.Where));
        // whoever was beside a body is suspect
        Suspect[] met = [.. (Gossip.FoundBy(Me) is null ? seen : seen.Where(MayExpose)).Take(2)];
        return met.Length > 0 ? new Claim(Me, ClaimKind.Met, met[0], met.ElementAtOrDefault(1))
            : new Claim(Me, ClaimKind.SawNothing) { Wording = Gossip.FoundBy(Me) is null ? null : Wording.Alone };
    }

    Claim View() => Encounter ?? Case() ?? (News() is { Whom: not null, IsQuestion: false, Kind: not ClaimKind.Clean } news ? news : Around());

    /// <summary>Who was near where he was.</summary>
    Claim Around()
    {
        Claim met = Company();
        return met.Kind == ClaimKind.Met && Gossip.FoundBy(Me) is not null ? met with { Wording = Wording.Nearby } : met;
    }

    /// <summary>Only who has been there can tell where the victim lay, or who has heard it.</summary>
    Claim Body() => Gossip.Victim is not { Body: { } body } victim ? new Claim(Me, ClaimKind.SawNothing)
        : Gossip.Locate(Me, ClaimKind.Found, Classic.Footing.PlaceOf(body)) with { With = victim };

    Claim SightOf(Suspect who)
    {
        if (who.Body is not null && Encounter is { } encounter) return encounter;
        if (who.Body is { } body) return Others.FirstOrDefault(other => other != Match.Meeting.CalledBy && MayExpose(other) && Memory.WasNear(other, who))
            is { } near
            ? new Claim(Me, ClaimKind.Near, near, who)
            : Gossip.Locate(Me, ClaimKind.Found, Classic.Footing.PlaceOf(body)).Room == Place.Room ? Company() : new Claim(Me, ClaimKind.SawNothing);
        if (Against(who) is { Kind: ClaimKind.Did or ClaimKind.Near } seen) return seen;
        if (!Saw(who)) return new Claim(Me, ClaimKind.Missed, who);
        return Gossip.SightBy(Me, who) ?? Gossip.Locate(Me, ClaimKind.Seen, Memory[who].Where) with { Whom = who };
    }

    /// <summary>Where somebody was before he died; who has only seen him where he lies says nothing of that.</summary>
    Claim LastSightOf(Suspect dead)
    {
        Claim seen = Gossip.Locate(Me, ClaimKind.Seen, Memory[dead].Where) with { Whom = dead };
        bool isOfBody = seen.Room == Gossip.Locate(Me, ClaimKind.Found, Classic.Footing.PlaceOf(dead.Body!)).Room;
        return Memory.HasMet(dead) && !isOfBody ? seen : new Claim(Me, ClaimKind.Missed, dead);
    }

    Claim Reason(Claim question)
    {
        // "in the garden, why?"
        if (question.With is null && Gossip.HasAsked(Me, question.By) && !Gossip.HasNamed(Me, question.By))
            return new Claim(Me, ClaimKind.Spares, question.By) { Wording = Wording.Asked };
        // who was blamed himself wants to know "why me?"
        Suspect? whom = question.With ?? Gossip.BlameOf(Me, question.By)?.Whom ?? Gossip.BlamedBy(Me) ?? Case()?.Whom;
        // "why so quiet?"
        if (whom is null || whom == Me) return new Claim(Me, ClaimKind.Undecided) { Wording = Wording.Listens };
        return Gossip.BlameOf(Me, whom) ?? (Vote == whom.Id ? Against(whom) : null)
            ?? new Claim(Me, ClaimKind.Spares, whom) { Wording = Gossip.HasAsked(Me, whom) ? Wording.Asked : null };
    }

    Claim Intention(Claim question)
    {
        string vote = Vote;
        if (Match.Find(vote) is { } whom)
        {
            // "Ida for me, you too?"
            Wording? reply = !question.IsOffer || Gossip.NamedBy(question.By) is not { IsPlaying: true } wanted ? null
                : wanted == whom ? Wording.Agreed : Wording.Contrary;
            if (Gossip.HasNamed(Me, whom)) return new Claim(Me, ClaimKind.Votes, whom) { Wording = reply ?? Wording.Stays };
            if (Me.Vote.Length == 0 && Gossip.Belies(Me, vote) && Case() is { } reason) return new Claim(Me, ClaimKind.Turns, whom) { Because = reason };
            return new Claim(Me, ClaimKind.Votes, whom) { Wording = reply ?? Wording.Names };
        }
        if (Me.Vote.Length > 0) return new Claim(Me, ClaimKind.Skips);
        if (Gossip.MostBlamed is not null) return new Claim(Me, ClaimKind.Undecided);
        return new Claim(Me, ClaimKind.Skips) { Wording = Gossip.HasProposedToSkip ? Wording.Assents : Wording.Proposes };
    }

    /// <summary>"Were you in the garden?"</summary>
    Claim Confess(Claim question) =>
        Place.Room == question.Room ? Place with { Wording = Wording.Admits }
            : Memory.Remembers(Me, question.Where) ? new Claim(Me, ClaimKind.Before) : Place with { Wording = Wording.NotMe };

    Claim WasIn(Claim question)
    {
        if (Place.Room == question.Room) return Place with { Wording = Wording.Present };
        return Memory.Remembers(Me, question.Where) ? new Claim(Me, ClaimKind.Before) { Wording = Wording.Earlier } : new Claim(Me, ClaimKind.SawNothing);
    }
}
