namespace Server.Rooms.Deduction.Bots;

/// <summary>What somebody says at the table, in a form that bots understand.</summary>
sealed record Claim(Suspect By, ClaimKind Kind, Suspect? Whom = null, Suspect? With = null)
{
    public bool Blames => Kind is ClaimKind.Did or ClaimKind.Near or ClaimKind.Odd;
}

enum ClaimKind
{
    /// <summary>He did it.</summary>
    Did,

    /// <summary>He was near the victim.</summary>
    Near,

    /// <summary>He behaves oddly.</summary>
    Odd,

    /// <summary>It was not him.</summary>
    Clean,

    /// <summary>It was not me.</summary>
    Alibi,

    /// <summary>Nothing of weight.</summary>
    Nothing,
}
