namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What one sentence at the table comes to.</summary>
/// <param name="Whom">Whom it is about; empty when it names nobody.</param>
/// <param name="Rooms">Where that was, by the keys of the map.</param>
/// <param name="With">Who was there too, or who is the victim.</param>
public sealed record Saying(Sitter By, SayingKind Kind, Sitter[] Whom, string[] Rooms, Sitter[] With)
{
    /// <summary>What a "yes" to this question would claim.</summary>
    public Saying[] IfSo { get; init; } = [];

    /// <summary>Who shall answer; null when a question is for everybody.</summary>
    public Sitter? Asked { get; init; }

    /// <summary>Of whom he spoke without a claim.</summary>
    public Sitter[] Named { get; init; } = [];

    /// <summary>He says that nobody was with him, or near.</summary>
    public bool IsAlone { get; init; }

    /// <summary>Where the body lay, if he has said that besides.</summary>
    public string[] BodyIn { get; init; } = [];

    /// <summary>He asks for who was beside the body.</summary>
    public bool IsOfBody { get; init; }

    /// <summary>What the question is about.</summary>
    public Query Query { get; init; }

    /// <summary>"Ida for me, you too?" can be answered with yes or no, "for whom are you?" can't.</summary>
    public bool IsOffer { get; init; }
}

/// <summary>What somebody wants to know.</summary>
public enum Query
{
    /// <summary>Nothing that anybody at the table has to answer.</summary>
    None,

    /// <summary>Where were you?</summary>
    Place,

    /// <summary>Who did you see? Who was near the body?</summary>
    Sight,

    /// <summary>What do you think? Who was it?</summary>
    View,

    /// <summary>Where did he lie?</summary>
    Body,

    /// <summary>Was it you? Why did you kill him?</summary>
    Guilt,

    /// <summary>Why him?</summary>
    Reason,

    /// <summary>Are you sure?</summary>
    Certainty,

    /// <summary>For whom do you vote?</summary>
    Vote,

    /// <summary>Why do you vote for nobody?</summary>
    Waiver,

    /// <summary>Do you believe me?</summary>
    Trust,

    /// <summary>Which of them do you believe?</summary>
    Side,

    /// <summary>You saw me, right?</summary>
    Company,

    /// <summary>Was anybody in that room?</summary>
    Room,

    /// <summary>Something else, for which there are only words that always fit.</summary>
    Other,
}

public enum SayingKind
{
    /// <summary>Claims nothing.</summary>
    Talk,

    /// <summary>He did it.</summary>
    Accuses,

    /// <summary>He behaves oddly, or was near; maybe it was him.</summary>
    Suspects,

    /// <summary>He did not, or was with me.</summary>
    Defends,
    Asks,

    /// <summary>Where the speaker was himself.</summary>
    Answers,

    /// <summary>Where others were, or the body.</summary>
    Saw,

    /// <summary>He was not there.</summary>
    Contradicts,

    /// <summary>His word is not to be trusted.</summary>
    Doubts,
    Skip,
    Vote,
}
