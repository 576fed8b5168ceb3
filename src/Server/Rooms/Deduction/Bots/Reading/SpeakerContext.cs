using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What has been said at this meeting, from the point of view of the player who speaks now.</summary>
/// <param name="listener">
/// The first player who has replied to the speaker, and who was probably meant by "you". Null unless the first messages of a meeting are read again.
/// </param>
sealed class SpeakerContext(TablePlayer speaker, IReadOnlyList<Saying> before, TablePlayer? caller, TablePlayer? victim, TablePlayer? listener = null)
{
    static readonly SayingKind[] sBlames = [SayingKind.Accuses, SayingKind.Suspects, SayingKind.Vote];

    /// <summary>Meanings of words that can only refer to living players, such as "vote" and "lies".</summary>
    static readonly Sense[] sOfLiving = [Vote, Out, Lies, Vouch, Distrusts];
    static readonly SayingKind[] sOpinions = [.. sBlames, SayingKind.Defends, SayingKind.Doubts, SayingKind.Skip];

    public TablePlayer Speaker { get; } = speaker;

    /// <summary>The player who has called the meeting.</summary>
    public TablePlayer? Caller { get; } = caller;

    /// <summary>The player whose body was reported.</summary>
    public TablePlayer? Victim { get; } = victim;

    /// <summary>The last thing that another player has said; null if there is none.</summary>
    public Saying? Last { get; } = before.LastOrDefault(saying => saying.By != speaker);

    /// <summary>The speaker's own last claim or question.</summary>
    public Saying? Own { get; } = before.LastOrDefault(saying => saying.By == speaker && saying.Kind != SayingKind.Talk);

    /// <summary>What the speaker has said so far in the current message.</summary>
    public List<Saying> Said { get; } = [];

    /// <summary>Number of clauses of the current message that were already read.</summary>
    public int ClausesRead { get; set; }

    /// <summary>The player whom the speaker addresses by name; null if there is none.</summary>
    public TablePlayer? SpokenTo { get; set; }

    /// <summary>Players whom the speaker has mentioned last in the current message.</summary>
    public TablePlayer[] Named { get; private set; } = [];

    /// <summary>The living players who were named last. Only living players can be voted for or believed.</summary>
    TablePlayer[] mLiving = LastLivingIn(before, speaker) is { } living ? [living] : [];

    /// <summary>The last living player, other than the speaker, about whom another player has said something; null if there is none.</summary>
    static TablePlayer? LastLivingIn(IReadOnlyList<Saying> before, TablePlayer speaker)
    {
        IEnumerable<Saying> saidByOthers = before.Where(saying => saying.By != speaker);
        return saidByOthers.SelectMany(saying => saying.Whom).LastOrDefault(who => !who.IsDead && who != speaker);
    }

    /// <summary>Keys of the rooms that are being discussed.</summary>
    public string[] Rooms { get; set; } = before.LastOrDefault(saying => saying.Rooms.Length > 0)?.Rooms ?? [];

    /// <summary>
    /// The player whom the speaker means by "you": the one addressed by name, or else the last one who has answered the speaker, or else the player who
    /// spoke last. If nobody had spoken yet, the first player who replied afterwards. Null if none of them is known.
    /// </summary>
    public TablePlayer? Partner => SpokenTo ?? mAnswerer ?? Last?.By ?? listener;

    /// <summary>Number of the latest sayings that are searched for an answer, or for the players being discussed.</summary>
    const int kAnswerSpan = 5;

    /// <summary>The last player who has replied to the speaker, or mentioned them, since the speaker's own last message; null if there is none.</summary>
    readonly TablePlayer? mAnswerer = AnswererOf(speaker, before);

    static TablePlayer? AnswererOf(TablePlayer speaker, IReadOnlyList<Saying> before)
    {
        Saying? own = before.LastOrDefault(saying => saying.By == speaker);
        // The player whom the speaker has asked, or else talked about.
        TablePlayer? expected = own?.Asked ?? own?.Whom.FirstOrDefault(who => who != speaker);
        IEnumerable<Saying> latestFirst = before.Reverse().TakeWhile(saying => saying.By != speaker).Take(kAnswerSpan);
        return latestFirst.FirstOrDefault(IsReply)?.By;

        bool IsReply(Saying saying) => saying.By == expected || saying.Asked == speaker || Mentions(saying, speaker);
    }

    /// <summary>
    /// Finds out who may be meant by "he" in a clause like "Ida, he was right there": the other living players about whom Ida and the speaker have just talked.
    /// Empty if there are none, if nothing shows that the speaker talks to Ida, or if the speaker has just talked about Ida.
    /// </summary>
    /// <param name="called">The name that stands before "he" in the clause.</param>
    public TablePlayer[] TopicWith(Word called)
    {
        TablePlayer other = called.Whom[0];
        List<Saying> between = [.. before.TakeLast(kAnswerSpan).Where(saying => saying.By == Speaker || saying.By == other)];
        bool isSpokenTo = called.IsHailed || between.Exists(saying => saying.By == other);
        if (!isSpokenTo || between.Exists(IsAboutOther)) return [];
        TablePlayer[] namedNow = OnlyThird(Named);
        if (namedNow.Length > 0) return namedNow;
        // The latest mention counts.
        for (int i = between.Count - 1; i >= 0; i--)
        {
            // "Otto was with Zoe" is above all about Otto.
            TablePlayer[] about = OnlyThird([.. between[i].Whom, .. between[i].Named]);
            if (about.Length > 0) return about;
            TablePlayer[] company = OnlyThird(between[i].With);
            if (company.Length > 0) return company;
        }
        return [];

        TablePlayer[] OnlyThird(TablePlayer[] whom) => [.. whom.Where(who => who != Speaker && who != other && !who.IsDead)];

        // What the speaker asks the other one, or says in their defence, is said to them and not about them.
        bool IsAboutOther(Saying saying) =>
            saying.By == Speaker && saying.Kind is not (SayingKind.Asks or SayingKind.Defends) && saying.Whom.Contains(other);
    }

    static bool Mentions(Saying saying, TablePlayer who) => saying.Whom.Concat(saying.With).Concat(saying.Named).Contains(who);

    /// <summary>True if the last speaker has asked for a name.</summary>
    public bool IsAskedForName
    {
        get
        {
            if (Last is not { Kind: SayingKind.Asks } question) return false;
            // "who?"
            bool namesNobody = question.Whom.Length == 0;
            // "Ida, who was it?", if Ida is the current speaker
            bool asksSpeaker = question.Query == Query.View && question.Whom.Contains(Speaker);
            return namesNobody || asksSpeaker;
        }
    }

    /// <summary>True if the last speaker accuses or suspects the current speaker, or wants to vote for them.</summary>
    public bool IsAccused => Last is { } blame && IsBlame(blame) && blame.Whom.Contains(Speaker);

    /// <summary>
    /// What the last speaker has said in their own defence: where or with whom they were, or only that they are innocent. A question counts, too: "I was with
    /// you, wasn't I?" Null if there is nothing.
    /// </summary>
    public Saying? Alibi
    {
        get
        {
            // IfSo has the claims that "yes" to a question would confirm.
            Saying? told = Last?.IfSo.LastOrDefault() ?? Last;
            if (told is not { Kind: SayingKind.Answers or SayingKind.Defends }) return null;
            return told.Whom.Contains(told.By) ? told : null;
        }
    }

    /// <summary>True if the speaker has found the body, and was just asked where it lies.</summary>
    public bool IsAskedForBody
    {
        get
        {
            if (Speaker != Caller || Victim is not { } victim) return false;
            // "Where is the body?" names nobody, and has the victim in With.
            return Last is { Kind: SayingKind.Asks, Whom: [] } question && question.With.Contains(victim);
        }
    }

    /// <summary>The last question to the speaker; null if there is none, or if the speaker has already answered it.</summary>
    public Saying? Pending { get; } = PendingFor(speaker, before);

    static Saying? PendingFor(TablePlayer asked, IReadOnlyList<Saying> before)
    {
        Saying? question = before.LastOrDefault(saying => IsQuestionTo(asked, saying));
        if (question is null) return null;
        IEnumerable<Saying> saidSince = before.Reverse().TakeWhile(saying => saying != question);
        bool isAnswered = saidSince.Any(saying => saying.By == asked && Answers(saying, question));
        return isAnswered ? null : question;
    }

    static bool IsQuestionTo(TablePlayer asked, Saying saying) =>
        saying.Kind == SayingKind.Asks && saying.By != asked && (saying.Whom.Contains(asked) || saying.Asked == asked);

    /// <summary>
    /// Players who have asked the speaker "where were you?" or "who did you see?". Unlike <see cref="Pending"/>, also includes earlier and answered questions.
    /// </summary>
    public IEnumerable<TablePlayer> WhoAskForPlace =>
        before.Where(saying => (saying.Query is Query.Place or Query.Sight) && IsQuestionTo(Speaker, saying)).Select(saying => saying.By);

    /// <summary>Whether a saying answers a question. "Hm" doesn't, and a question for a place stays open until the place is told.</summary>
    static bool Answers(Saying said, Saying question) =>
        question.Query == Query.Place ? said.Kind == SayingKind.Answers : said.Kind is not (SayingKind.Talk or SayingKind.Asks);

    /// <summary>The question that "and you?" repeats, taken from the last subject of the conversation; null if there was none.</summary>
    public Query? Matter => LastMatterOf(before.Concat(Said));

    /// <summary>
    /// The question that "you too?" asks, taken from the last subject of the speaker's own messages: after "I was in the garden", where the other player was.
    /// Null if there was none.
    /// </summary>
    public Query? OwnMatter => LastMatterOf(before.Concat(Said).Where(saying => saying.By == Speaker));

    static Query? LastMatterOf(IEnumerable<Saying> sayings) => sayings.Select(MatterOf).LastOrDefault(matter => matter is not null);

    /// <summary>What a saying is about, as a question; null if it has no subject to which "and you?" could refer.</summary>
    static Query? MatterOf(Saying saying) => saying.Kind switch
    {
        SayingKind.Asks when saying.Query is Query.None or Query.Other => null,
        // After "why Ida?", "and you?" asks for whom the addressed player will vote.
        SayingKind.Asks => saying.Query is Query.Reason or Query.Side or Query.Certainty ? Query.Vote : saying.Query,
        SayingKind.Answers => Query.Place,
        SayingKind.Saw => Query.Sight,
        SayingKind.Accuses or SayingKind.Suspects or SayingKind.Vote or SayingKind.Skip => Query.Vote,
        _ => null,
    };

    /// <summary>Whether the last speaker has asked something about this player, such as "where was Ida?"</summary>
    public bool IsAskedFor(TablePlayer who) => Last is { Kind: SayingKind.Asks } && Last.Whom.Contains(who);

    /// <summary>Keys of the rooms where the player was, as they said last; empty if they haven't said it.</summary>
    public string[] ToldBy(TablePlayer who) => before.LastOrDefault(saying => saying.By == who && saying.Kind == SayingKind.Answers)?.Rooms ?? [];

    /// <summary>What the player has last said for or against somebody, or about the vote; null if there is nothing.</summary>
    public Saying? OpinionOf(TablePlayer who) => before.LastOrDefault(saying => saying.By == who && sOpinions.Contains(saying.Kind));

    /// <summary>The last other player who has said that they were in one of these rooms; null if there is none.</summary>
    public TablePlayer? WhoElseWasIn(IEnumerable<string> rooms)
    {
        IEnumerable<Saying> whereOthersWere = before.Where(saying => saying.By != Speaker && saying.Kind == SayingKind.Answers);
        return whereOthersWere.LastOrDefault(saying => saying.Rooms.Intersect(rooms).Any())?.By;
    }

    /// <summary>Remembers the players named last, whom "he" or "they" may mean from now on.</summary>
    public void Mention(TablePlayer[] whom)
    {
        Named = whom;
        TablePlayer[] living = [.. whom.Where(who => !who.IsDead)];
        if (living.Length > 0) mLiving = living;
    }

    public static bool IsBlame(Saying saying) => sBlames.Contains(saying.Kind);

    /// <summary>Whether anybody has blamed the player at this meeting.</summary>
    public bool IsBlamed(TablePlayer who) => before.Any(saying => IsBlame(saying) && saying.Whom.Contains(who));

    /// <summary>Players for whom the names and pronouns in a clause stand.</summary>
    public TablePlayer[] Meant(MessageClause clause, IEnumerable<Word> words) => [.. words.SelectMany(word => Meant(clause, word)).Distinct()];

    TablePlayer[] Meant(MessageClause clause, Word word) => word.Sense switch
    {
        Name => MeantByName(word),
        I or We => [Speaker],
        You => Partner is { } partner ? [partner] : Named,
        He when clause.Company.Contains(word) || clause.Victims.Contains(word) => OtherThan(clause.Subjects),
        He => MeantByHe(clause, word),
        _ => [],
    };

    /// <summary>The player with this name; empty if several players share it, since it isn't clear then who is meant.</summary>
    static TablePlayer[] MeantByName(Word name) => name.Whom.Length == 1 ? name.Whom : [];

    /// <summary>Players for whom "he" stands as the subject: the one named before it in the clause, or else those who were mentioned last.</summary>
    TablePlayer[] MeantByHe(MessageClause clause, Word he)
    {
        Word? name = clause.Words.TakeWhile(word => word != he).FirstOrDefault(word => word.Sense == Name && word != clause.Called);
        if (name is not null) return MeantByName(name);
        TablePlayer[] spokenOf = SpokenOf();
        bool mustLive = clause.Has(sOfLiving);
        bool areAllDead = spokenOf.All(who => who.IsDead);
        // "Vote him" can't mean Otto, who is dead. So it means the living player who was named last.
        return mustLive && areAllDead && mLiving.Length > 0 ? mLiving : spokenOf;
    }

    /// <summary>
    /// Players for whom "her" stands when it isn't the subject, as in "Ida stood over her": those who were mentioned before, other than Ida, or the victim of
    /// the report.
    /// </summary>
    TablePlayer[] OtherThan(List<Word> subjects)
    {
        TablePlayer[] named = [.. SpokenOf().Where(who => !subjects.Exists(word => word.Whom.Contains(who)))];
        // After a report, players who were mentioned count only if the victim is among them.
        return Victim is { } victim && !named.Contains(victim) ? [victim] : named;
    }

    /// <summary>
    /// Players for whom "he" or "they" stands: those whom the speaker has named, or else those of whom the others spoke last. If there are none, the
    /// player who spoke last or, if the speaker is talking to that player, all who blame the speaker.
    /// </summary>
    TablePlayer[] SpokenOf()
    {
        if (Named.Length > 0) return Named;
        if (Last is null) return [];
        IEnumerable<Saying> saidByOthers = before.Where(saying => saying.By != Speaker);
        TablePlayer[]? lastMentioned = saidByOthers.Select(ThirdIn).LastOrDefault(third => third.Length > 0);
        if (lastMentioned is not null) return lastMentioned;
        // Ida and Otto blame the speaker, who says: "Ida, they both lie".
        bool isToLastSpeaker = Last.By == SpokenTo;
        TablePlayer[] accusers = isToLastSpeaker ? WhoBlameSpeaker() : [];
        return accusers.Length > 0 ? accusers : [Last.By];

        // Players whom a saying mentions besides the speaker and the one who is addressed.
        TablePlayer[] ThirdIn(Saying saying) => [.. saying.Whom.Concat(saying.Named).Where(who => who != Speaker && who != SpokenTo)];

        TablePlayer[] WhoBlameSpeaker()
        {
            IEnumerable<Saying> blames = before.Where(saying => IsBlame(saying) && saying.Whom.Contains(Speaker));
            return [.. blames.Select(saying => saying.By).Distinct()];
        }
    }
}
