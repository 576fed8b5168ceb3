namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>What one sentence at the table comes to.</summary>
/// <param name="Whom">Whom it is about; empty when it names nobody.</param>
/// <param name="Rooms">Where that was, by the keys of the map.</param>
/// <param name="With">Who was there too, or who is the victim.</param>
public sealed record Saying(Sitter By, SayingKind Kind, Sitter[] Whom, string[] Rooms, Sitter[] With)
{
    /// <summary>What a "yes" to this question would claim.</summary>
    public Saying[] IfSo { get; init; } = [];

    /// <summary>Who shall answer, when the question is not about him.</summary>
    public Sitter? Asked { get; init; }

    /// <summary>It asks what somebody saw or thinks, not where he was.</summary>
    public bool WantsView { get; init; }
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
