using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>A word or phrase from a message, with its meaning.</summary>
public sealed record Word(string Text, Sense Sense)
{
    /// <summary>Players whom a name may mean. If there are several, it isn't clear which one.</summary>
    public TablePlayer[] Whom { get; init; } = [];

    /// <summary>Keys of the rooms that may be meant.</summary>
    public string[] Rooms { get; init; } = [];

    /// <summary>True for names, pronouns, and words such as "everyone", "someone" and "nobody".</summary>
    public bool IsPerson => Sense is Name or I or We or You or He or Everyone or Anyone or Someone or Nobody;

    /// <summary>True for a name that is followed by a word such as "dude", which shows that this player is addressed.</summary>
    public bool IsHailed { get; init; }

    /// <summary>True if the word stands for particular players, unlike "everyone", "someone" and "nobody".</summary>
    public bool IsSpecificPlayer => Sense is Name or I or We or You or He;

    /// <summary>True for words such as "me" and "him", which can't be the subject of a sentence.</summary>
    public bool IsObject => Text is "me" or "him" or "us" or "them" or "myself";

    public override string ToString() => $"{Text}:{Sense}{string.Join('/', [.. Whom.Select(who => who.Name), .. Rooms])}";
}
