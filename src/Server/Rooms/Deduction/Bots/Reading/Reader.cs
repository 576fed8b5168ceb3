using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Finds out what a message claims and asks. Reads it clause by clause, each as a question, a reply or a statement.</summary>
sealed class Reader(SpeakerContext talk)
{
    /// <summary>Words that always express a suspicion, whatever reason follows.</summary>
    static readonly string[] sVerdicts = ["sus", "suspicious", "fishy", "shady"];

    /// <summary>
    /// Claims that the speaker only repeats: for "Otto says it was Ida", Otto is the source. If the speaker then defends Ida, they doubt Otto.
    /// </summary>
    readonly List<(TablePlayer Source, TablePlayer[] Whom)> mHearsay = [];
    readonly Topic mTopic = new();

    public List<Saying> Read(List<MessageClause> clauses)
    {
        MessageClause? clauseBefore = null;
        Saying[] saidBefore = [];
        foreach (MessageClause spoken in clauses)
        {
            MessageClause clause = ResolveHe(spoken);
            if (AddressedIn(clause) is { } addressed)
            {
                talk.SpokenTo = addressed;
            }
            else if (HailedIn(clause) is { } hailed)
            {
                talk.SpokenTo = hailed;
                // "Ida, garden? Otto, cellar?" asks both of them. In "Ida, garden? I saw you in the cellar", the first clause only leads up to the last one.
                bool isLast = spoken == clauses[^1];
                bool asksAboutRoom = clause.Rooms.Count > 0 && !clauses[^1].Has(You);
                bool isQuestion = isLast || asksAboutRoom;
                if (!isQuestion) continue;
            }
            ResolveRooms(clause);
            Saying[] said = [.. Understand(new ResolvedClause(clause, talk)).Where(saying => !BlamesDead(saying))];
            // "Because she's five" takes back the suspicion in "Ida is quiet".
            bool excusesHabit = clause.IsReason && said.Length == 0 && clauseBefore is not null && IsHabit(clauseBefore);
            if (excusesHabit) talk.Said.RemoveAll(saidBefore.Contains);
            talk.Said.AddRange(said);
            clauseBefore = clause;
            talk.ClausesRead++;
            saidBefore = said;
            RememberNamed(clause);
        }
        bool isAlone = clauses.Exists(clause => clause.Has(Alone, Nobody));
        return Summary.Of([.. talk.Said, .. DoubtsOfSources()]).ConvertAll(saying => saying with { IsAlone = isAlone });
    }

    /// <summary>Doubts about players whose words the speaker repeats, but doesn't believe: "Otto says it's Ida, but she was with me".</summary>
    IEnumerable<Saying> DoubtsOfSources()
    {
        foreach (var (source, whom) in mHearsay)
        {
            bool isDefended = talk.Said.Exists(saying => saying.Kind == SayingKind.Defends && saying.Whom.Intersect(whom).Any());
            if (isDefended) yield return new Saying(talk.Speaker, SayingKind.Doubts, [source], Rooms: [], With: []);
        }
    }

    /// <summary>The player whom the clause addresses by name; null if there is none.</summary>
    static TablePlayer? AddressedIn(MessageClause clause) => clause.Called is { Whom: [var called] } ? called : Questions.CalledIn(clause);

    /// <summary>Remembers the players whom the clause names, since "he" in the next clause may be one of them.</summary>
    void RememberNamed(MessageClause clause)
    {
        IEnumerable<Word> persons = clause.Subjects.Concat(clause.Victims).Concat(clause.Company);
        TablePlayer[] named = [.. persons.SelectMany(word => word.Whom).Where(who => who != talk.Speaker)];
        if (named.Length > 0) talk.Mention(named);
    }

    /// <summary>Finds out which room is meant by "there", and remembers the rooms of the clause for the next one.</summary>
    void ResolveRooms(MessageClause clause)
    {
        // "She was there" and "she came in" mean the room that is being discussed.
        bool isThere = clause.Has(There) || clause.HasPair(word => word.Text is "came" or "walked", word => word.Text == "in");
        // A question is about that room only if the same message names it: "she was in the cellar, who else was there?"
        bool mayMeanRoom = !Questions.IsQuestion(clause) || talk.Said.Exists(saying => saying.Rooms.Length > 0);
        if (clause.Rooms.Count == 0 && isThere && mayMeanRoom) clause.Rooms.AddRange(talk.Rooms);
        if (clause.Rooms.Count > 0) talk.Rooms = [.. clause.Rooms];
    }

    /// <summary>
    /// The player who is addressed by a mere name, perhaps with a room: "Ida?? You weren't even there", "Ida alone? You were with us", "Ida, garden? I
    /// saw you in the cellar". Otherwise null.
    /// </summary>
    static TablePlayer? HailedIn(MessageClause clause)
    {
        if (!clause.IsAsked || clause.Words[0] is not { Sense: Name, Whom: [var hailed] }) return null;
        return clause.IsOnly(Name, Plain, SmallTalk, Alone, Place, WorkPlace) ? hailed : null;
    }

    /// <summary>Whether a dead player would be blamed, which can't be meant.</summary>
    static bool BlamesDead(Saying saying) => SpeakerContext.IsBlame(saying) && saying.Whom is [{ IsDead: true }];

    /// <summary>
    /// Finds out who is meant by "he" in a clause like "Ida, he was right there". If Ida and the speaker have just talked about somebody else, remembers that
    /// player as "he", and returns the clause as one that is said to Ida instead of about her. Otherwise returns it unchanged.
    /// </summary>
    MessageClause ResolveHe(MessageClause clause)
    {
        if (Address.CalledBeforeHe(clause) is not { } called) return clause;
        TablePlayer[] others = talk.TopicWith(called);
        if (others.Length == 0) return clause;
        talk.Mention(others);
        return clause.SaidTo(called);
    }

    /// <summary>Whether a harmless reason can explain what sounds like a suspicion: "she is quiet because she's five".</summary>
    static bool IsHabit(MessageClause clause)
    {
        if (!clause.Has(Odd)) return false;
        // "I think Ida is quiet", "Ida is sus"
        bool voicesSuspicion = clause.Has(Points, Maybe, I) || clause.Words.Any(word => sVerdicts.Contains(word.Text));
        return !voicesSuspicion;
    }

    /// <summary>What the clause says or asks; empty if that is nothing about the match. Also notes whose words about others it repeats.</summary>
    Saying[] Understand(ResolvedClause s)
    {
        mTopic.Follow(s.Clause);
        if (!mTopic.IsAboutMatch(s.Clause)) return [];
        // "The library, I think?" is an answer to somebody who has asked where the speaker was.
        bool namesOnlyRoom = s.Rooms.Count > 0 && s.Clause.IsOnly(Place, WorkPlace, At, Maybe, I, Is, And);
        bool answersWithRoom = namesOnlyRoom && talk.IsAskedFor(talk.Speaker);
        // "how dare you?"
        bool isProtest = s.Has(Protests);
        bool isQuestion = Questions.IsQuestion(s.Clause) && !answersWithRoom && !isProtest;
        if (isQuestion) return Topic.IsQuestionAboutMatch(s.Clause) ? Questions.Read(s) : [];
        // Players answer the last speaker, or a question that they have just asked themselves.
        Saying? question = talk.Said.LastOrDefault() is { Kind: SayingKind.Asks } own ? own : talk.Last;
        if (question is { Kind: SayingKind.Asks } && Questions.IsReply(s.Clause)) return Questions.Reply(question, s);
        // "nope"
        if (talk.IsAccused && s.Clause.IsOnly(No, Not)) return s.SayOfMe(SayingKind.Defends);
        // "When I came in" says nothing alone, but "until we have voted Ida out" is a vote.
        Word first = s.Clause.Words[0];
        bool isUntilVote = first.Text == "until" && s.Has(Vote);
        if (first.Sense == When && !isUntilVote) return [];
        if (SourceOf(s) is { } source)
        {
            bool isAboutSource = s.Others.Contains(source);
            if (isAboutSource)
            {
                // "Ida says she was in the garden" claims nothing. "You said Ida says she was in the garden" quotes the addressed player, and may doubt them.
                bool quotesAddressed = s.Clause.Sources.Exists(word => word.Sense == You);
                if (!quotesAddressed) return [];
            }
            else
            {
                if (IsReasonForQuestion(s)) return [];
                // "Ida says Otto was in the garden" usually counts as the speaker's claim, too, but is noted as hearsay.
                mHearsay.Add((source, s.Others));
            }
        }
        Saying[] said = Statements.Read(s);
        // "I wasn't even there", "not guilty", "how dare you"
        bool isAboutMe = s.IsMe || !s.Clause.Words.Any(word => word.IsPerson);
        bool soundsLikeExcuse = isProtest || (isAboutMe && s.Has(Not, Clean));
        bool isExcuse = talk.IsAccused && soundsLikeExcuse && said.All(saying => saying.Whom.Length == 0);
        return isExcuse ? s.SayOfMe(SayingKind.Defends) : said;
    }

    /// <summary>
    /// The named player whose words about somebody the clause repeats, such as Ida in "Ida says Otto was in the garden"; null unless it is exactly one.
    /// </summary>
    TablePlayer? SourceOf(ResolvedClause s)
    {
        TablePlayer[] sources = talk.Meant(s.Clause, s.Clause.Sources.Where(word => word.Sense == Name));
        return sources is [var source] && s.Others.Length > 0 ? source : null;
    }

    /// <summary>Whether the clause only tells why the speaker has just asked somebody: "Ida, where were you? Otto says you were near".</summary>
    bool IsReasonForQuestion(ResolvedClause s) =>
        talk.Said.LastOrDefault() is { Kind: SayingKind.Asks, Asked: { } asked } && s.Others.Contains(asked);
}
