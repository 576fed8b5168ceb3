using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>A clause in which names, "you" and "he" are replaced by the players for whom they stand.</summary>
sealed class ResolvedClause
{
    /// <summary>Senses of words such as "vented". If a clause has one of them but names nobody, it is about the players named last.</summary>
    static readonly Sense[] sDeeds = [Kill, Vent, Odd, Fled, Clean];

    public ResolvedClause(MessageClause clause, SpeakerContext talk)
    {
        Clause = clause;
        Talk = talk;
        // Some speakers call themselves by their name.
        IsMe = clause.Subjects.Exists(word => word.Sense == I || (word.Whom is [var named] && named == talk.Speaker));
        TablePlayer[] subjects;
        if (IsAboutBody(clause) && talk.Victim is { } victim)
        {
            // The clause only tells how the body lay, so it is about nobody else.
            subjects = [];
            Affected = [victim];
        }
        else
        {
            subjects = OtherSubjects();
            Affected = AffectedPlayers();
        }
        Company = CompanyOf(subjects);
        bool hasSubject = IsMe || subjects.Length > 0;
        // OthersWithoutSubject needs Affected and Company.
        Others = hasSubject ? subjects : OthersWithoutSubject();
    }

    public MessageClause Clause { get; }
    public SpeakerContext Talk { get; }

    /// <summary>Players other than the speaker about whom the clause says something.</summary>
    public TablePlayer[] Others { get; }

    /// <summary>True if the clause says something about the speaker.</summary>
    public bool IsMe { get; }

    /// <summary>Players who were with those whom the clause is about.</summary>
    public TablePlayer[] Company { get; }

    /// <summary>Players other than the speaker who have said or seen what the clause tells.</summary>
    public TablePlayer[] Sources => [.. Talk.Meant(Clause, Clause.Sources).Where(who => who != Talk.Speaker)];

    /// <summary>Players to whom something was done, or near whom somebody was.</summary>
    public TablePlayer[] Affected { get; }

    /// <summary>The dead among <see cref="Affected"/>.</summary>
    public TablePlayer[] Victims => [.. Affected.Where(who => who.IsDead)];

    /// <summary>The living players among <see cref="Affected"/>, such as Ida in "Otto was next to Ida".</summary>
    public TablePlayer[] Bystanders => [.. Affected.Where(who => !who.IsDead)];

    /// <summary>True if the speaker was with the players whom the clause is about.</summary>
    public bool IsWithMe => Company.Contains(Talk.Speaker) || (Clause.Has(Together) && (IsMe || Clause.Has(We)));
    public List<string> Rooms => Clause.Rooms;

    public bool Has(params Sense[] any) => Clause.Has(any);
    public bool Denies(params Sense[] any) => Clause.Denies(any);

    /// <summary>Players other than the speaker who are the subject of the clause.</summary>
    TablePlayer[] OtherSubjects()
    {
        IEnumerable<TablePlayer> subjects = Talk.Meant(Clause, Clause.Subjects).Where(who => who != Talk.Speaker);
        // "Ida, the garden" says nothing about Ida if she has asked where the speaker was.
        return TellsOnlyPlace(Clause) ? [.. subjects.Except(Talk.WhoAskForPlace)] : [.. subjects];
    }

    /// <summary>Players who were with the subjects of the clause.</summary>
    TablePlayer[] CompanyOf(TablePlayer[] subjects)
    {
        TablePlayer[] company = Talk.Meant(Clause, Clause.Company);
        bool isWithThemselves = company.Intersect(subjects).Any() && Clause.Company.Exists(word => word.Sense == He);
        if (!isWithThemselves) return company;
        // In "Ida was with her", "her" can't be Ida. So it's the victim.
        IEnumerable<TablePlayer> others = company.Except(subjects);
        return Talk.Victim is { } victim ? [.. others, victim] : [.. others];
    }

    TablePlayer[] AffectedPlayers()
    {
        // In "killed him", "him" is the player whose body was reported.
        bool isHimVictim = Clause.Has(Kill, Found, Dead) && Clause.Victims.Exists(word => word.Sense == He);
        if (!isHimVictim) return Talk.Meant(Clause, Clause.Victims);
        TablePlayer[] named = Talk.Meant(Clause, Clause.Victims.Where(word => word.Sense != He));
        return Talk.Victim is { } victim ? [.. named.Union([victim])] : named;
    }

    /// <summary>Whether the clause only tells where somebody was, or that they were alone: "Ida, the garden".</summary>
    static bool TellsOnlyPlace(MessageClause clause)
    {
        bool tellsPlace = clause.Rooms.Count > 0 || clause.Has(Alone, Nobody);
        return tellsPlace && clause.IsOnly(Name, Place, WorkPlace, At, With, And, Plain, Nobody, Alone, No, Is);
    }

    /// <summary>
    /// Whether the clause only tells how the body lay, so that its "he" or "she" is the victim. True for "she was lying in the garden", but not for "she was
    /// standing over the body".
    /// </summary>
    static bool IsAboutBody(MessageClause clause)
    {
        if (clause.Subjects is not [{ Sense: He }]) return false;
        return clause.Has(Dead) && !clause.Has(Found, Kill, Saw) && !clause.HasPair(Near, Dead);
    }

    /// <summary>Players about whom a clause without a subject says something.</summary>
    TablePlayer[] OthersWithoutSubject()
    {
        // "Hiding with Ida" suspects her, "came from the garden with Ida" is harmless.
        bool isSuspicion = Clause.Has(Odd, Near) || (Clause.Has(Fled) && !Clause.Has(With));
        if (isSuspicion)
        {
            TablePlayer[] suspects = [.. Company.Concat(Affected).Where(who => who != Talk.Speaker && !who.IsDead)];
            if (suspects.Length > 0) return suspects;
        }
        if (!Clause.Has(sDeeds)) return [];
        // "Vented" is about the players named last.
        bool mentionsNobody = !Clause.Words.Any(word => word.IsPerson);
        // "I saw the bar go up" clears the players named last, but "I saw someone's bar go up" clears nobody in particular.
        bool clearsLastNamed = Clause.Has(Clean) && !Clause.Has(Someone);
        return mentionsNobody || clearsLastNamed ? Talk.Named : [];
    }

    /// <summary>Returns a single saying of the speaker, in an array.</summary>
    public Saying[] Say(SayingKind kind, IEnumerable<TablePlayer> whom, IEnumerable<string>? rooms = null, IEnumerable<TablePlayer>? with = null) =>
        [MakeSaying(kind, whom, rooms, with)];

    public Saying MakeSaying(SayingKind kind, IEnumerable<TablePlayer> whom, IEnumerable<string>? rooms = null, IEnumerable<TablePlayer>? with = null) =>
        new(Talk.Speaker, kind, [.. whom], [.. (rooms ?? []).Distinct()], [.. with ?? []]);

    public Saying[] SayOfMe(SayingKind kind, IEnumerable<string>? rooms = null, IEnumerable<TablePlayer>? with = null) =>
        Say(kind, [Talk.Speaker], rooms, with);
}
