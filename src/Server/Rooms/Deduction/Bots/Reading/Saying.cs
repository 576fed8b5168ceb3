namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What one sentence at a meeting says or asks.</summary>
/// <param name="Whom">Players whom the sentence is about; empty if it names nobody.</param>
/// <param name="Rooms">Rooms that the sentence is about, as keys of the map.</param>
/// <param name="With">Other players who were there, or the victim.</param>
public sealed record Saying(TablePlayer By, SayingKind Kind, TablePlayer[] Whom, string[] Rooms, TablePlayer[] With)
{
    /// <summary>What a "yes" to this question would claim.</summary>
    public Saying[] IfSo { get; init; } = [];

    /// <summary>The player who should answer; null if a question is for everybody.</summary>
    public TablePlayer? Asked { get; init; }

    /// <summary>Players whom the speaker has mentioned without claiming anything.</summary>
    public TablePlayer[] Named { get; init; } = [];

    /// <summary>True if the message has a word such as "alone" or "nobody". In an alibi, it means that nobody was with the speaker.</summary>
    public bool IsAlone { get; init; }

    /// <summary>Keys of the rooms where the body lay; empty if the message doesn't say it, or if another saying of the same message has them.</summary>
    public string[] BodyIn { get; init; } = [];

    /// <summary>True if the speaker asks who was near the body.</summary>
    public bool IsOfBody { get; init; }

    /// <summary>What the question is about.</summary>
    public Query Query { get; init; }

    /// <summary>True if "yes" can be an answer: "Ida for me, you too?" and "who else is for Ida?", but not "who are you for?"</summary>
    public bool IsOffer { get; init; }
}

/// <summary>What a question asks for.</summary>
public enum Query
{
    /// <summary>Nothing that has to be answered.</summary>
    None,

    /// <summary>"Where were you?"</summary>
    Place,

    /// <summary>"Who did you see?", "who was near the body?"</summary>
    Sight,

    /// <summary>"What do you think?", "who was it?"</summary>
    View,

    /// <summary>"Where was the body?"</summary>
    Body,

    /// <summary>"Was it you?", "why did you kill him?"</summary>
    Guilt,

    /// <summary>"Why Ida?"</summary>
    Reason,

    /// <summary>"Are you sure?"</summary>
    Certainty,

    /// <summary>"Who gets your vote?"</summary>
    Vote,

    /// <summary>"Why do you skip?"</summary>
    Waiver,

    /// <summary>"Do you trust me?"</summary>
    Trust,

    /// <summary>"Who do you believe?"</summary>
    Side,

    /// <summary>"You saw me, right?"</summary>
    Company,

    /// <summary>"Who was in the kitchen?"</summary>
    Room,

    /// <summary>Anything else, to which bots give only answers that always fit.</summary>
    Other,
}

public enum SayingKind
{
    /// <summary>Claims nothing.</summary>
    Talk,

    /// <summary>Somebody is the killer.</summary>
    Accuses,

    /// <summary>Somebody may be the killer, since they behave oddly or were near the victim.</summary>
    Suspects,

    /// <summary>Somebody isn't the killer, or was with the speaker.</summary>
    Defends,
    Asks,

    /// <summary>The speaker tells where they were.</summary>
    Answers,

    /// <summary>The speaker tells where others were, or where the body lay.</summary>
    Saw,

    /// <summary>Somebody wasn't in a certain room, or wasn't with the speaker.</summary>
    Contradicts,

    /// <summary>Somebody's word can't be trusted.</summary>
    Doubts,
    Skip,
    Vote,
}
