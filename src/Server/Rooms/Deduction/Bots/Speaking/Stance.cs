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
        get => mPlace ??= InCompany(Gossip.Locate(Me, ClaimKind.Place, AllegedPlace()));
        set => mPlace = InCompany(value);
    }

    protected bool HasToldPlace => Gossip.AlibiOf(Me) is not null;

    /// <summary>Where he was, as long as he has not said it; who has found somebody was there, and tells whom he met.</summary>
    protected Claim? Whereabouts()
    {
        if (Gossip.FoundBy(Me) is null) return HasToldPlace ? null : Place;
        return Company() is { Kind: ClaimKind.Met } met ? met : new Claim(Me, ClaimKind.SawNothing) { Wording = Wording.Alone };
    }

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
    public Claim? Testify() => Gossip.FoundBy(Me) is not null && !Gossip.IsOld(Body()) ? Body() : News();

    /// <summary>As he has voted, or would vote now.</summary>
    public string Vote => Me.Vote.Length > 0 ? Me.Vote : Case()?.Whom!.Id ?? Meeting.kSkip;

    public virtual Claim Answer(Claim question) => question.Kind switch
    {
        ClaimKind.AsksWhere => HasToldPlace ? Place with { Wording = Wording.Again } : Place,
        ClaimKind.AsksSight => question.With is { } about ? SightOf(about) : Encounter ?? Company(),
        ClaimKind.AsksBody => Body(),
        ClaimKind.AsksGuilt => Defend(question),
        ClaimKind.AsksWhy => Reason(question),
        ClaimKind.AsksVote => Intention(),
        ClaimKind.AsksTrust => question.With is { } third ? OpinionOf(third) : new Claim(Me, Trusts(question.By) switch
        {
            true => ClaimKind.Believes,
            false => ClaimKind.Distrusts,
            null => ClaimKind.Undecided,
        }, question.By),
        ClaimKind.AsksCompany => Confirm(question),
        ClaimKind.AsksRoom => WasIn(question),
        _ => View(),
    };

    /// <summary>What he says to who blames him.</summary>
    public virtual Claim Defend(Claim blame)
    {
        if (blame.Kind == ClaimKind.Missed) return Place with { Wording = Wording.Insists };
        if (blame.Kind == ClaimKind.Seen && blame.Room != Place.Room && Memory.Remembers(Me, blame.Where)) return new Claim(Me, ClaimKind.Before);
        if (blame.TellsOtherRoom && Memory.Remembers(Me, blame.Where)) return new Claim(Me, ClaimKind.Before);
        if (blame.Denied.Length > 0) return Place with { Wording = Wording.Insists };
        return HasToldPlace ? new Claim(Me, ClaimKind.Alibi) : Place with { Wording = Wording.Denies };
    }

    /// <summary>What he says to a player's answer, by what he has seen himself.</summary>
    public Claim Judge(Claim answer) => Memory.Believes(answer) switch
    {
        true => new Claim(Me, ClaimKind.Clean, answer.By) { Wording = Wording.Confirms },
        false => Liar(answer),
        null => new Claim(Me, ClaimKind.Unsure, answer.By),
    };

    /// <summary>He was not where he says: I saw him elsewhere.</summary>
    protected Claim Liar(Claim alibi) => new(Me, ClaimKind.Odd, alibi.By) { Wording = Wording.Lies, Denied = alibi.Where, Room = alibi.Room };

    /// <summary>Nobody speaks for what he says of himself, or he has said nothing yet.</summary>
    protected Claim Unseen(Suspect who) => Gossip.AlibiOf(who) is { } alibi
        ? new Claim(Me, ClaimKind.Odd, who) { Wording = Wording.Unproven, Room = alibi.Room } : new Claim(Me, ClaimKind.Odd, who) { Wording = Wording.Unseen };

    /// <summary>Whether he has seen him lately; once he has said so or not, he stays with that.</summary>
    bool Saw(Suspect who) => Gossip.SightBy(Me, who)?.HasSeen ?? Memory.SawLately(who, Rules.Suspicion.Lately);

    /// <summary>That somebody was with him, as that one says.</summary>
    public virtual Claim Confirm(Claim question) => Saw(question.By)
        ? new Claim(Me, ClaimKind.Clean, question.By) { Wording = Wording.Confirms } : new Claim(Me, ClaimKind.Missed, question.By);

    /// <summary>He says that he was where I was, too.</summary>
    public virtual Claim? Notice(Claim alibi)
    {
        if (Place.Room != alibi.Room) return null;
        return Saw(alibi.By) ? new Claim(Me, ClaimKind.Seen, alibi.By) { Wording = Wording.Confirms }
            : new Claim(Me, ClaimKind.Missed, alibi.By) { Wording = Wording.Absent, Room = alibi.Room };
    }

    Claim OpinionOf(Suspect who) => Trusts(who) switch
    {
        true => new Claim(Me, ClaimKind.Clean, who),
        false => Against(who) ?? new Claim(Me, ClaimKind.Undecided),
        null => new Claim(Me, ClaimKind.Undecided),
    };

    /// <summary>Null when he can't tell.</summary>
    protected abstract bool? Trusts(Suspect who);

    /// <summary>Whom he says that he saw beside the victim.</summary>
    Claim? Encounter => Gossip.BlamedBy(Me) is { } whom && Gossip.BlameOf(Me, whom) is { Kind: ClaimKind.Did or ClaimKind.Near } told ? told : null;

    /// <summary>Whom he met where he was.</summary>
    protected Claim Company()
    {
        Suspect[] met = [.. Memory.SeenIn(Place.Where).Take(2)];
        return met.Length == 0 ? new Claim(Me, ClaimKind.SawNothing) : new Claim(Me, ClaimKind.Met, met[0], met.ElementAtOrDefault(1));
    }

    Claim View() => Case() ?? (News() is { Whom: not null, IsQuestion: false } news ? news : Company());

    /// <summary>Only who has been there can tell where the victim lay, or who has heard it.</summary>
    Claim Body() => Gossip.Victim is not { Body: { } body } victim ? new Claim(Me, ClaimKind.SawNothing)
        : Gossip.Locate(Me, ClaimKind.Found, Classic.Footing.PlaceOf(body)) with { With = victim };

    Claim SightOf(Suspect who)
    {
        if (who.Body is not null && Encounter is { } encounter) return encounter;
        if (who.Body is { } body) return Others.FirstOrDefault(other => other != Match.Meeting.CalledBy && Memory.WasNear(other, who)) is { } near
            ? new Claim(Me, ClaimKind.Near, near, who)
            : Gossip.Locate(Me, ClaimKind.Found, Classic.Footing.PlaceOf(body)).Room == Place.Room ? Company() : new Claim(Me, ClaimKind.SawNothing);
        if (Against(who) is { Kind: ClaimKind.Did or ClaimKind.Near } seen) return seen;
        if (!Saw(who)) return new Claim(Me, ClaimKind.Missed, who);
        return Gossip.SightBy(Me, who) ?? Gossip.Locate(Me, ClaimKind.Seen, Memory[who].Where) with { Whom = who };
    }

    Claim Reason(Claim question)
    {
        // who was blamed himself wants to know "why me?"
        Suspect? whom = question.With ?? Gossip.BlameOf(Me, question.By)?.Whom ?? Gossip.BlamedBy(Me) ?? Case()?.Whom;
        if (whom is null || whom == Me) return new Claim(Me, ClaimKind.Spares);
        return Gossip.BlameOf(Me, whom) ?? (Vote == whom.Id ? Against(whom) : null) ?? new Claim(Me, ClaimKind.Spares, whom);
    }

    Claim Intention()
    {
        string vote = Vote;
        if (Match.Find(vote) is { } whom) return new Claim(Me, ClaimKind.Votes, whom) { Wording = Wording.Names };
        return new Claim(Me, Me.Vote.Length > 0 ? ClaimKind.Skips : ClaimKind.Undecided);
    }

    Claim WasIn(Claim question)
    {
        if (Place.Room == question.Room) return Place with { Wording = Wording.Present };
        return Memory.Remembers(Me, question.Where) ? new Claim(Me, ClaimKind.Before) { Wording = Wording.Earlier } : new Claim(Me, ClaimKind.SawNothing);
    }
}
