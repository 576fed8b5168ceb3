using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Finds the player whom a clause addresses by name. A name that only addresses somebody says nothing about them.</summary>
static class Address
{
    /// <summary>A name after one of these words belongs to it, and isn't an address: "you killed Ida".</summary>
    static readonly Sense[] sBinds = [Points, Says, Vote, With, Kill, Saw, And, Or, Moves, Not, Odd, At, Near, Found, Vouch, Clean, Lies, Why, Is];

    /// <summary>Words that, after "I" or "we", show that a name before them is an address: "Ida, I was in the garden".</summary>
    static readonly Sense[] sTellsOfMe = [Place, WorkPlace, Name, Found, Together, Moves, Work];

    /// <summary>
    /// Words that take a person as their object, as in "you saw Ida". In "who did you see, Ida?", the object is already "who", so Ida is addressed.
    /// </summary>
    static readonly Sense[] sTakesSomebody = [Saw, With, Near, Vote, Kill, Found, Clean];

    /// <summary>Words that are ignored when looking for a name before "he" or "she".</summary>
    static readonly Sense[] sAround = [No, Yes, Not, Maybe, Certain, I, Plain];

    /// <summary>
    /// The player who may be addressed although the clause goes on with "he" or "she": "Ida, he was right there", "no Ida I think she ran". The caller
    /// has to find out whether this player and the speaker are talking about somebody else.
    /// </summary>
    public static Word? CalledBeforeHe(MessageClause clause)
    {
        List<Word> words = [.. clause.Words.Where(word => !sAround.Contains(word.Sense))];
        if (clause.Called is not null || words is not [{ Sense: Name, Whom.Length: 1 } called, { Text: "he" or "she" or "they" }, ..]) return null;
        // "Ida, she's lying" says that Ida herself lies, unlike "Ida dude, she's lying".
        bool isAccused = !called.IsHailed && clause.Has(Lies);
        return isAccused ? null : called;
    }

    /// <summary>The name by which somebody is addressed; null if there is none.</summary>
    public static Word? In(List<Word> words)
    {
        if (words.Count < 2) return null;
        // "no Ida I was in the garden"
        List<Word> statement = [.. words.SkipWhile(word => word.Sense is No or Yes or But or SmallTalk)];
        if (statement is [{ Sense: Name, Whom.Length: 1 } first, _, ..] && IsCalled(rest: statement[1..])) return first;
        // "it's Otto Ida", "vote Otto Ida"
        if (words is [.., { Sense: Points or Vote }, { Whom.Length: 1 }, { Whom.Length: 1 }]) return words[^1];
        // "Otto did it Ida"
        if (words is [.., { Whom.Length: 1 }, { Sense: DidIt }, { Whom.Length: 1 }]) return words[^1];
        if (words[^1] is not { Sense: Name, Whom.Length: 1 } last || !words.Exists(word => word.Sense == You)) return null;
        // "where were you Ida", but not "you killed Ida"
        bool isBound = sBinds.Contains(words[^2].Sense) && !AsksForObject(words);
        return isBound ? null : last;
    }

    /// <summary>
    /// Whether the name at the end is an address despite the verb before it: "who did you see, Ida?" and "what do you say, Ida?", but not "who did
    /// you see with Ida?" and "where did you see Ida?"
    /// </summary>
    static bool AsksForObject(List<Word> words)
    {
        // Only living players can be asked.
        if (words is not [.., { Sense: Who or What }, { Sense: Is }, { Sense: You }, var verb, { Whom: [{ IsDead: false }] }]) return false;
        return sTakesSomebody.Contains(verb.Sense) || verb.Text == "say";
    }

    /// <summary>
    /// Whether a name before these words is an address: "Ida, you …", "Ida, it's Otto". False for "Ida, he did it", since "he" is usually Ida herself.
    /// <see cref="CalledBeforeHe"/> finds the clauses in which that may be different.
    /// </summary>
    static bool IsCalled(List<Word> rest)
    {
        // "Ida says you were near" repeats her words, "Ida, say where you were" is for her.
        if (rest[0].Sense == Says && rest[0].Text != "say") return false;
        // "Ida, come on, he was right there"
        if (rest[0].Sense == Appeals) return true;
        // "Ida trust me it's Otto"
        if (rest is [var verb, { Text: "me" }, _, ..] && Questions.AsksForTrust(verb)) return true;
        // "Ida, you were there", but not "Ida and you were there"
        if (rest.Exists(word => word.Sense == You) && rest[0].Sense is not (And or Or)) return true;
        // "Ida, I was in the garden"
        if ((rest[0].Text is "i" or "we") && rest.Exists(word => sTellsOfMe.Contains(word.Sense))) return true;
        // "Ida, I think Otto did it"
        if (rest is [{ Sense: Maybe }, { Sense: Name }, ..] && rest[0].Text.StartsWith("i ", StringComparison.Ordinal)) return true;
        // "Ida Otto did it"
        if (rest is [{ Sense: Name }, { Sense: DidIt or Kill or Vent } or { Text: "is" or "was" }, ..]) return true;
        // "Ida, they both lie": "they" are two others, so Ida is only addressed.
        if (rest[0].Text is "they" && rest.Exists(word => word.Sense == Lies)) return true;
        // "Ida, he did it"
        if (rest.Exists(word => word.Sense == He)) return false;
        // "Ida, it's Otto"
        return rest[0].Sense == Points && rest.Count > 1 && rest[1].Sense == Name;
    }
}
