using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Takes what somebody typed apart into clauses that each say one thing.</summary>
public static class Sentence
{
    /// <summary>What says something about somebody, and so begins a new clause with him.</summary>
    static readonly HashSet<Sense> sVerbs =
    [
        Is, Not, DidIt, Kill, Vent, Odd, Fled, Lies, Says, Saw, Found, Vote, Moves, Clean,
        Points, Maybe, If, Would, Vouch, Skip, Rings,
    ];

    /// <summary>These say something by themselves; names and rooms alone belong to what stands next to them.</summary>
    static readonly HashSet<Sense> sClaims =
    [
        DidIt, Kill, Vent, Devil, Odd, Near, Fled, Clean, Vouch, Lies, Scoffs, Says, Saw, Dead,
        Found, Proof, Vote, Out, Skip, SmallTalk, Idle, Who, What, Where, Why, How, Yes, No, Work, Moves, At, Plan,
        Together, With, Rings,
    ];

    static readonly HashSet<Sense> sDeeds = [Kill, Vent, Fled, Saw, Lies, Moves, Not];

    /// <summary>Whoever follows them is still part of the same.</summary>
    static readonly HashSet<Sense> sBinds =
    [
        Saw, Says, With, Points, Or, Is, Not, Vote, Near, Kill, By, Where, What, Who, Why,
        How, Maybe, If, Would, Sure, Found, Vouch,
    ];

    public static List<Clause> ClausesOf(List<Word> words) =>
        [.. Join(Parts(words)).SelectMany(part => Split(part.Words).Where(clause => clause.Count > 0).Select(clause => new Clause(clause, part.IsAsked)))];

    /// <summary>What stands between two stops.</summary>
    static List<(List<Word> Words, bool IsAsked)> Parts(List<Word> words)
    {
        List<(List<Word>, bool)> parts = [];
        List<Word> part = [];
        foreach (Word word in words)
        {
            if (word.Text is not (Spelling.kPause or Spelling.kEnd or Spelling.kAsks))
            {
                part.Add(word);
                continue;
            }
            if (part.Count > 0) parts.Add((part, word.Text == Spelling.kAsks));
            part = [];
        }
        if (part.Count > 0) parts.Add((part, false));
        return parts;
    }

    /// <summary>"Saw him. Ida! In the kitchen" is one thing.</summary>
    static List<(List<Word> Words, bool IsAsked)> Join(List<(List<Word> Words, bool IsAsked)> parts)
    {
        List<(List<Word> Words, bool IsAsked)> joined = [];
        foreach (var part in parts)
        {
            bool goesOn = joined.Count > 0 && (!joined[^1].IsAsked || part.IsAsked) && (IsFragment(part.Words) || IsFragment(joined[^1].Words));
            if (goesOn) joined[^1] = ([.. joined[^1].Words, .. part.Words], part.IsAsked);
            else joined.Add(part);
        }
        return joined;
    }

    /// <summary>The "not" of "Ida not Otto" belongs to Otto.</summary>
    static bool SaysSomething(List<Word> part, int at) =>
        part[at].Sense switch
        {
            Not => at + 1 == part.Count || !part[at + 1].IsPerson,
            // "I don't believe what Ida says"
            Says => !part.Take(at).Any(word => word.Sense == Lies),
            var sense => sVerbs.Contains(sense),
        };

    static bool IsFragment(List<Word> part) => !part.Exists(word => sClaims.Contains(word.Sense));

    /// <summary>"Ida didn't do it Otto did" are two.</summary>
    static IEnumerable<List<Word>> Split(List<Word> part)
    {
        List<Word> clause = [];
        for (int i = 0; i < part.Count; i++)
        {
            Word word = part[i];
            bool isNewSubject = word.IsPerson && !word.IsObject && i + 1 < part.Count && SaysSomething(part, i + 1)
                && clause.Exists(said => sVerbs.Contains(said.Sense) && said.Sense != Saw) && !sBinds.Contains(part[i - 1].Sense);
            // "it's Ida not Otto", "it isn't Ida it's Otto"
            bool isNewClaim = word.Sense is Points or Not && i > 0 && part[i - 1].Sense != Or && clause.Exists(said => said.Sense is Points or Not)
                && clause.Exists(said => said.IsPerson) && !clause.Exists(said => said.Sense == If) && i + 1 < part.Count && part[i + 1].IsPerson;
            bool isAside = word.Sense == When && i + 1 < part.Count && part[i + 1].Sense is not (Place or WorkPlace or At);
            if (word.Sense == And && i + 1 < part.Count && sDeeds.Contains(part[i + 1].Sense) && clause.Exists(said => sVerbs.Contains(said.Sense))
                && clause.Find(said => said.IsPerson) is { } same && clause.IndexOf(same) <= 1)
            {
                // "he ran and killed": he again
                yield return clause;
                clause = [same];
                continue;
            }
            if (isNewSubject || isNewClaim || isAside || word.Sense == But)
            {
                int ends = clause.FindLastIndex(said => said.Sense is not (Only or Maybe or And or No)) + 1;
                yield return clause[..ends];
                clause = clause[ends..];
            }
            if (word.Sense != But && (word.Sense != When || isAside)) clause.Add(word);
        }
        yield return clause;
    }
}
