using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>What somebody says at the table, in a form that bots understand.</summary>
sealed record Claim(Suspect By, ClaimKind Kind, Suspect? Whom = null, Suspect? With = null)
{
    /// <summary>Where he says that he saw him: beside a body or in a room; empty when he does not say.</summary>
    public MapShape[] Where { get; init; } = Around(With);

    /// <summary>Where the other one says that he was himself, and this one says that he was not.</summary>
    public MapShape[] Denied { get; init; } = [];

    /// <summary>The name of the room where he was.</summary>
    public string Room { get; init; } = "";

    /// <summary>He is said to have been there, and not where he says himself: he may still have gone from the one to the other.</summary>
    public bool TellsOtherRoom => Where.Length > 0 && Denied.Length > 0;

    public bool Blames => Kind is ClaimKind.Did or ClaimKind.Near or ClaimKind.Odd;

    /// <summary>Who has said this can vote so without belying himself.</summary>
    public bool GoesWith(string vote) => Kind switch
    {
        ClaimKind.Did or ClaimKind.Turns => vote == Whom!.Id,
        ClaimKind.Near or ClaimKind.Odd => vote == Whom!.Id || vote == Meeting.kSkip,
        ClaimKind.Clean or ClaimKind.Unsure => vote != Whom!.Id,
        ClaimKind.OneWord or ClaimKind.HadTime or ClaimKind.Skips => vote == Meeting.kSkip,
        _ => true,
    };

    /// <summary>It does not say anything, it wants to know.</summary>
    public bool IsQuestion => Kind is ClaimKind.AsksWhere or ClaimKind.AsksWhat;

    static MapShape[] Around(Suspect? dead)
    {
        if (dead?.Body is not { } body) return [];
        Vector2 at = Footing.PlaceOf(body);
        return [new MapShape(new MapBox(at.X - 0.5f, at.Y - 0.5f, 1, 1))];
    }
}

enum ClaimKind
{
    /// <summary>He did it.</summary>
    Did,

    /// <summary>He was near the victim.</summary>
    Near,

    /// <summary>He behaves oddly.</summary>
    Odd,

    /// <summary>I saw him there, too.</summary>
    Seconds,

    /// <summary>He was in that room, which proves nothing by itself.</summary>
    Seen,

    /// <summary>It was not him.</summary>
    Clean,

    /// <summary>It was not me.</summary>
    Alibi,

    /// <summary>I was in that room.</summary>
    Place,

    /// <summary>I was there, but before that.</summary>
    Before,

    /// <summary>The victim lay there.</summary>
    Found,

    /// <summary>Where were you?</summary>
    AsksWhere,

    /// <summary>What did you see?</summary>
    AsksWhat,

    /// <summary>I can't tell you anything about it.</summary>
    SawNothing,

    /// <summary>Let us leave it at that.</summary>
    Unsure,

    /// <summary>Nobody else saw it: that is not enough for me.</summary>
    OneWord,

    /// <summary>He may have gone from the one place to the other: that is not enough for me.</summary>
    HadTime,

    /// <summary>I have changed my mind: it was him.</summary>
    Turns,

    /// <summary>I vote for nobody.</summary>
    Skips,

    /// <summary>Nothing of weight.</summary>
    Nothing,
}
