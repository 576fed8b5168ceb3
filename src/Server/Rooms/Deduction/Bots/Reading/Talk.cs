using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What has been said at this meeting, as the one sees it who speaks now.</summary>
sealed class Talk(Sitter speaker, IReadOnlyList<Saying> before, Sitter? caller, Sitter? victim, Sitter? listener = null)
{
    static readonly SayingKind[] sBlames = [SayingKind.Accuses, SayingKind.Suspects, SayingKind.Vote];
    /// <summary>What is done to somebody who still plays.</summary>
    static readonly Sense[] sOfLiving = [Vote, Out, Lies, Vouch, Distrusts];
    static readonly SayingKind[] sOpinions = [.. sBlames, SayingKind.Defends, SayingKind.Doubts, SayingKind.Skip];

    public Sitter Speaker { get; } = speaker;

    /// <summary>Who has called everybody, and who was found.</summary>
    public Sitter? Caller { get; } = caller;
    public Sitter? Victim { get; } = victim;

    /// <summary>The last thing that anybody else has said.</summary>
    public Saying? Last { get; } = before.LastOrDefault(saying => saying.By != speaker);

    /// <summary>The last thing that he has claimed or asked himself.</summary>
    public Saying? Own { get; } = before.LastOrDefault(saying => saying.By == speaker && saying.Kind != SayingKind.Talk);

    /// <summary>What the speaker has said so far with these lines.</summary>
    public List<Saying> Said { get; } = [];

    /// <summary>So many parts of what he says now are read already.</summary>
    public int Read { get; set; }

    /// <summary>To whom he speaks by name.</summary>
    public Sitter? SpokenTo { get; set; }

    /// <summary>Whom he has named last.</summary>
    public Sitter[] Named { get; private set; } = [];

    /// <summary>The last of these who still plays: only he can be voted for or believed.</summary>
    Sitter[] mLiving =
        [.. before.Where(saying => saying.By != speaker).SelectMany(saying => saying.Whom).Where(who => !who.IsDead && who != speaker).TakeLast(1)];

    /// <summary>The room of which they speak.</summary>
    public string[] Rooms { get; set; } = before.LastOrDefault(saying => saying.Rooms.Length > 0)?.Rooms ?? [];

    /// <summary>For whom "you" stands when he names nobody.</summary>
    public Sitter? Partner => SpokenTo ?? mAnswered ?? Last?.By ?? listener;

    /// <summary>So many things may others say between a word to somebody and his answer.</summary>
    const int kBetween = 5;

    /// <summary>Who has answered him since his own last word, or spoken to him or of him, whatever others have said after that.</summary>
    readonly Sitter? mAnswered = AnswererOf(speaker, before);

    static Sitter? AnswererOf(Sitter speaker, IReadOnlyList<Saying> before)
    {
        Saying? own = before.LastOrDefault(saying => saying.By == speaker);
        Sitter? asked = own?.Asked ?? own?.Whom.FirstOrDefault(who => who != speaker);
        return before.Reverse().TakeWhile(saying => saying.By != speaker).Take(kBetween)
            .FirstOrDefault(saying => saying.By == asked || saying.Asked == speaker || IsOf(speaker, saying))?.By;
    }

    /// <summary>Of whom the speaker and whom he calls have just talked with one another; of nobody, if that one himself was the matter.</summary>
    public Sitter[] TopicWith(Word called)
    {
        Sitter other = called.Whom[0];
        Saying[] between = [.. before.TakeLast(kBetween).Where(saying => saying.By == Speaker || saying.By == other)];
        bool isSpokenTo = called.IsHailed || Array.Exists(between, saying => saying.By == other);
        if (!isSpokenTo || Array.Exists(between, IsOfOther)) return [];
        // rather of whom they have said something than who was there too
        return between.SelectMany(saying => new[] { saying.With, [.. saying.Whom, .. saying.Named] }).Append(Named)
            .Select(whom => whom.Where(who => who != Speaker && who != other && !who.IsDead).ToArray()).LastOrDefault(third => third.Length > 0) ?? [];

        // what he asks that one, or says for him, he says to him
        bool IsOfOther(Saying saying) =>
            saying.By == Speaker && saying.Kind is not (SayingKind.Asks or SayingKind.Defends) && saying.Whom.Contains(other);
    }

    static bool IsOf(Sitter who, Saying saying) => saying.Whom.Concat(saying.With).Concat(saying.Named).Contains(who);

    /// <summary>Somebody wants a name, as "who?" and "Ida, who was it?" do.</summary>
    public bool IsAskedForName => Last is { Kind: SayingKind.Asks } && (Last.Whom.Length == 0 || (Last.Query == Query.View && IsAskedFor(Speaker)));

    /// <summary>Who has just spoken holds the speaker for a devil, or wants him out.</summary>
    public bool IsAccused => Last is { } blame && IsBlame(blame) && blame.Whom.Contains(Speaker);

    /// <summary>What the last one has told of himself, be it as a question: "I was with you, wasn't I?"</summary>
    public Saying? Alibi => (Last?.IfSo.LastOrDefault() ?? Last) is { Kind: SayingKind.Answers or SayingKind.Defends } told
        && told.Whom.Contains(told.By) ? told : null;

    /// <summary>Somebody wants to know from the one who found the body where it lies.</summary>
    public bool IsAskedForBody => Speaker == Caller && Victim is not null && Last is { Kind: SayingKind.Asks, Whom.Length: 0 } && Last.With.Contains(Victim);

    /// <summary>What somebody wanted to know last from the speaker, who has not answered it yet.</summary>
    public Saying? Pending { get; } = OpenFor(speaker, before);

    static Saying? OpenFor(Sitter asked, IReadOnlyList<Saying> before)
    {
        Saying? question = before.LastOrDefault(saying => IsQuestionTo(asked, saying));
        return question is null || before.Reverse().TakeWhile(saying => saying != question).Any(saying => saying.By == asked && Answers(saying, question))
            ? null : question;
    }

    static bool IsQuestionTo(Sitter asked, Saying saying) =>
        saying.Kind == SayingKind.Asks && saying.By != asked && (saying.Whom.Contains(asked) || saying.Asked == asked);

    /// <summary>All who wanted to hear where the speaker was, or with whom, whatever others have asked him since.</summary>
    public IEnumerable<Sitter> WhoAskForPlace =>
        before.Where(saying => saying.Query is Query.Place or Query.Sight && IsQuestionTo(Speaker, saying)).Select(saying => saying.By);

    /// <summary>"Hm" answers nothing, and who is asked for a place can first say much else.</summary>
    static bool Answers(Saying said, Saying question) =>
        question.Query == Query.Place ? said.Kind == SayingKind.Answers : said.Kind is not (SayingKind.Talk or SayingKind.Asks);

    /// <summary>Of what they speak, as a question: who says "and you?" asks the same.</summary>
    public Query? Matter => before.Concat(Said).Select(MatterOf).LastOrDefault(matter => matter is not null);

    /// <summary>What the speaker has told or wished himself: "you too?" asks for the same.</summary>
    public Query? OwnMatter => before.Concat(Said).Where(saying => saying.By == Speaker).Select(MatterOf).LastOrDefault(matter => matter is not null);

    static Query? MatterOf(Saying saying) => saying.Kind switch
    {
        SayingKind.Asks when saying.Query is Query.None or Query.Other => null,
        SayingKind.Asks => saying.Query is Query.Reason or Query.Side or Query.Certainty ? Query.Vote : saying.Query,
        SayingKind.Answers => Query.Place,
        SayingKind.Saw => Query.Sight,
        SayingKind.Accuses or SayingKind.Suspects or SayingKind.Vote or SayingKind.Skip => Query.Vote,
        _ => null,
    };

    public bool IsAskedFor(Sitter who) => Last is { Kind: SayingKind.Asks } && Last.Whom.Contains(who);

    /// <summary>Where he has told that he was.</summary>
    public string[] ToldBy(Sitter who) => before.LastOrDefault(saying => saying.By == who && saying.Kind == SayingKind.Answers)?.Rooms ?? [];

    /// <summary>What he thinks of somebody, or wants to be done.</summary>
    public Saying? OpinionOf(Sitter who) => before.LastOrDefault(saying => saying.By == who && sOpinions.Contains(saying.Kind));

    public Sitter? WhoElseWasIn(IEnumerable<string> rooms) =>
        before.LastOrDefault(saying => saying.By != Speaker && saying.Kind == SayingKind.Answers && saying.Rooms.Intersect(rooms).Any())?.By;

    public void Mention(Sitter[] whom)
    {
        Named = whom;
        Sitter[] living = [.. whom.Where(who => !who.IsDead)];
        if (living.Length > 0) mLiving = living;
    }

    public static bool IsBlame(Saying saying) => sBlames.Contains(saying.Kind);
    public bool IsBlamed(Sitter who) => before.Any(saying => IsBlame(saying) && saying.Whom.Contains(who));

    /// <summary>For whom a name or "you" or "he" stands in this clause.</summary>
    public Sitter[] Meant(Clause clause, IEnumerable<Word> words) => [.. words.SelectMany(word => Meant(clause, word)).Distinct()];

    Sitter[] Meant(Clause clause, Word word) => word.Sense switch
    {
        Name => word.Whom.Length == 1 ? word.Whom : [],
        I or We => [Speaker],
        You => Partner is { } partner ? [partner] : Named,
        He when clause.Company.Contains(word) || clause.Victims.Contains(word) => ElseThan(clause.Subjects),
        He => clause.Words.TakeWhile(other => other != word).FirstOrDefault(other => other.Sense == Name && other != clause.Called) is { } name
            ? Meant(clause, name)
            : clause.Has(sOfLiving) && mLiving.Length > 0 && SpokenOf().All(who => who.IsDead) ? mLiving : SpokenOf(),
        _ => [],
    };

    /// <summary>"Ida stood over her": who lies there, or of whom they spoke before.</summary>
    Sitter[] ElseThan(List<Word> subjects)
    {
        Sitter[] named = [.. SpokenOf().Where(who => !subjects.Exists(word => word.Whom.Contains(who)))];
        return Victim is { } victim && !named.Contains(victim) ? [victim] : named;
    }

    /// <summary>Whom he has named himself, else of whom the others spoke last, else who has just spoken.</summary>
    Sitter[] SpokenOf()
    {
        if (Named.Length > 0) return Named;
        if (Last is null) return [];
        Sitter[]? others = before.Where(saying => saying.By != Speaker)
            .Select(saying => saying.Whom.Concat(saying.Named).Where(who => who != Speaker && who != SpokenTo).ToArray())
            .LastOrDefault(whom => whom.Length > 0);
        if (others is not null) return others;
        // "they both lie" is for those who blame him
        Sitter[] accusers = [.. before.Where(saying => IsBlame(saying) && saying.Whom.Contains(Speaker)).Select(saying => saying.By).Distinct()];
        return Last.By == SpokenTo && accusers.Length > 0 ? accusers : [Last.By];
    }
}
