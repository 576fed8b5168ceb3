using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>A statement or question at a meeting, in a form that bots understand.</summary>
/// <param name="Whom">The player whom the claim is about, or who is asked. Null if there is no such player, or if everybody is asked.</param>
/// <param name="With">A second player, such as the victim, somebody who was there too, or the one whom a question is about.</param>
sealed record Claim(Suspect By, ClaimKind Kind, Suspect? Whom = null, Suspect? With = null)
{
    static readonly ClaimKind[] sQuestions =
    [
        ClaimKind.AsksWhere, ClaimKind.AsksWhat, ClaimKind.AsksSight, ClaimKind.AsksBody, ClaimKind.AsksGuilt, ClaimKind.AsksWhy,
        ClaimKind.AsksCertainty, ClaimKind.AsksVote, ClaimKind.AsksTrust, ClaimKind.AsksSide, ClaimKind.AsksCompany, ClaimKind.AsksRoom, ClaimKind.AsksOther,
        ClaimKind.AsksWaiver,
    ];

    /// <summary>Which words express the claim, if the usual ones for its kind don't fit; null for the usual words.</summary>
    public Wording? Wording { get; init; }

    /// <summary>True if the speaker was asked, but has answered only with a few words that mean nothing.</summary>
    public bool IsVague { get; init; }

    /// <summary>True if the speaker says that nobody was with them.</summary>
    public bool IsAlone { get; init; }

    /// <summary>True for a question that can be answered with yes or no, such as "Ida for me, you too?"</summary>
    public bool IsOffer { get; init; }

    /// <summary>The reason that the speaker gives when announcing a vote; null if the announcement has none, and for other claims.</summary>
    public Claim? Because { get; init; }

    /// <summary>The reason, if the claim announces a vote and gives one; otherwise the claim itself.</summary>
    public Claim ReasonOrSelf() => Because ?? this;

    /// <summary>Area that the claim is about: a room, or else the place beside the body of <see cref="With"/>; empty if there is neither.</summary>
    public MapShape[] Where { get; init; } = Around(With);

    /// <summary>Area where the other player claims to have been, if the speaker denies it; otherwise empty.</summary>
    public MapShape[] Denied { get; init; } = [];

    /// <summary>Name of the room in question; empty if there is none.</summary>
    public string Room { get; init; } = "";

    /// <summary>
    /// True if a player claims to have been in one room, and the speaker has seen them in another. They may still have gone from one to the other.
    /// </summary>
    public bool TellsOtherRoom => Where.Length > 0 && Denied.Length > 0;

    /// <summary>True if the claim also tells where the speaker was.</summary>
    public bool TellsOwnPlace => Kind switch
    {
        ClaimKind.Place => true,
        // "I found Otto in the kitchen", but not "Otto was lying in the kitchen"
        ClaimKind.Found => Wording != Bots.Wording.BodyPlace,
        // "Ida was with me in the kitchen", but not "it wasn't Ida"
        ClaimKind.Clean => Where.Length > 0,
        // "I was in the kitchen, too, and didn't see Ida"
        _ => Wording == Bots.Wording.Absent,
    };

    public bool Blames => Kind is ClaimKind.Did or ClaimKind.Near or ClaimKind.Odd;

    /// <summary>True if the speaker blames the player, or wants to vote for them.</summary>
    public bool Names => Blames || Kind is ClaimKind.Votes or ClaimKind.Turns;

    /// <summary>True if the speaker says that they will skip the vote.</summary>
    public bool Waives => Kind is ClaimKind.OneWord or ClaimKind.HadTime or ClaimKind.Skips;

    /// <summary>True if the player whom the claim is about will want to reply.</summary>
    public bool Provokes => Names || Kind is ClaimKind.Missed or ClaimKind.Recalls || IsMereSighting;

    /// <summary>True for "Ida was in the kitchen", but not for "yes, I saw Ida", which confirms her words.</summary>
    public bool IsMereSighting => Kind == ClaimKind.Seen && Wording is null;

    /// <summary>Whether the speaker can vote like this without contradicting the claim.</summary>
    public bool GoesWith(string vote) => Kind switch
    {
        // "Ida did it", "I vote for Ida"
        ClaimKind.Did or ClaimKind.Near or ClaimKind.Odd or ClaimKind.Turns or ClaimKind.Votes => vote == Whom!.Id,
        // "It wasn't Ida", "I believe you, Ida"
        ClaimKind.Clean or ClaimKind.Believes => vote != Whom!.Id,
        // "Nobody else saw it, so I skip"
        ClaimKind.OneWord or ClaimKind.HadTime or ClaimKind.Skips => vote == Meeting.kSkip,
        _ => true,
    };

    /// <summary>True if the claim implies that the speaker has seen the other player, or knows that they weren't where they say.</summary>
    public bool HasSeen => Kind is ClaimKind.Did or ClaimKind.Near or ClaimKind.Seen or ClaimKind.Clean || Denied.Length > 0;

    /// <summary>True if the claim tells whether the speaker has seen the other player.</summary>
    public bool IsOfSight => HasSeen || Kind == ClaimKind.Missed || Wording == Bots.Wording.Unseen;

    public bool IsQuestion => sQuestions.Contains(Kind);

    /// <summary>True if the speaker has nothing to say about what was asked.</summary>
    public bool IsBlank => Kind is ClaimKind.SawNothing or ClaimKind.Missed or ClaimKind.Undecided or ClaimKind.Spares;

    static MapShape[] Around(Suspect? dead)
    {
        if (dead?.Body is not { } body) return [];
        Vector2 at = WalkCheck.PlaceOf(body);
        return [new MapShape(new MapBox(at.X - 0.5f, at.Y - 0.5f, 1, 1))];
    }
}

/// <summary>What a claim says or asks, explained by examples. In them, Ida is <see cref="Claim.Whom"/>, and Otto <see cref="Claim.With"/>.</summary>
enum ClaimKind
{
    /// <summary>"Ida did it."</summary>
    Did,

    /// <summary>"I saw Ida near Otto." Otto is the victim.</summary>
    Near,

    /// <summary>"Ida behaves oddly."</summary>
    Odd,

    /// <summary>"I saw Ida there, too."</summary>
    Seconds,

    /// <summary>"Ida was in the kitchen." That proves nothing by itself.</summary>
    Seen,

    /// <summary>"Otto wanted Ida out at the last meeting, and now Otto is dead."</summary>
    Recalls,

    /// <summary>"It wasn't Ida."</summary>
    Clean,

    /// <summary>"It wasn't me."</summary>
    Alibi,

    /// <summary>"I was in the kitchen."</summary>
    Place,

    /// <summary>"I was there, but earlier."</summary>
    Before,

    /// <summary>"I found Otto in the kitchen."</summary>
    Found,

    /// <summary>"Ida, where were you?"</summary>
    AsksWhere,

    /// <summary>"Ida, what did you see? What do you think?"</summary>
    AsksWhat,

    /// <summary>"Ida, whom did you see?"</summary>
    AsksSight,

    /// <summary>"Where was the body?"</summary>
    AsksBody,

    /// <summary>"Ida, was it you?"</summary>
    AsksGuilt,

    /// <summary>"Ida, why Otto?"</summary>
    AsksWhy,

    /// <summary>"Ida, are you sure?"</summary>
    AsksCertainty,

    /// <summary>"Ida, who gets your vote?"</summary>
    AsksVote,

    /// <summary>"Ida, why do you skip?"</summary>
    AsksWaiver,

    /// <summary>"Ida, do you believe me?"</summary>
    AsksTrust,

    /// <summary>"Which of them do you believe?"</summary>
    AsksSide,

    /// <summary>"Ida, you saw me, didn't you?"</summary>
    AsksCompany,

    /// <summary>"Was anybody in the kitchen?"</summary>
    AsksRoom,

    /// <summary>A question that bots don't understand.</summary>
    AsksOther,

    /// <summary>"I saw nothing."</summary>
    SawNothing,

    /// <summary>"I only met Ida and Otto."</summary>
    Met,

    /// <summary>"I didn't see Ida."</summary>
    Missed,

    /// <summary>"I've nothing against Ida."</summary>
    Spares,

    /// <summary>"I'm sure."</summary>
    Certain,

    /// <summary>"I don't know yet."</summary>
    Undecided,

    /// <summary>"Good question." The answer to one that the bot doesn't understand.</summary>
    Shrugs,

    /// <summary>"I believe you, Ida."</summary>
    Believes,

    /// <summary>"I don't believe you, Ida."</summary>
    Distrusts,

    /// <summary>"OK, Ida." The speaker neither believes nor doubts the answer.</summary>
    Unsure,

    /// <summary>"It's one word against another, so I skip."</summary>
    OneWord,

    /// <summary>"Ida had time to walk there, so I skip."</summary>
    HadTime,

    /// <summary>"I vote for Ida."</summary>
    Votes,

    /// <summary>"I've changed my mind: it was Ida."</summary>
    Turns,

    /// <summary>"I skip."</summary>
    Skips,
}

/// <summary>Other words for a claim, each for a certain situation. The examples are like those of <see cref="ClaimKind"/>.</summary>
enum Wording
{
    /// <summary>"Ida is a devil, I saw it." Used if the bot saw it before an earlier meeting, or if there is no body now.</summary>
    Knows,

    /// <summary>"It was you, Ida, I saw it."</summary>
    You,

    /// <summary>"Not me, I was in the kitchen."</summary>
    Denies,

    /// <summary>"I was in the kitchen, whatever you say."</summary>
    Insists,

    /// <summary>"In the kitchen, as I said."</summary>
    Again,

    /// <summary>"I was." The answer to "was anybody in the kitchen?"</summary>
    Present,

    /// <summary>"I was, but earlier." The answer to "was anybody in the kitchen?"</summary>
    Earlier,

    /// <summary>"Yes, I saw Ida."</summary>
    Confirms,

    /// <summary>"I was in the kitchen, too, and didn't see Ida."</summary>
    Absent,

    /// <summary>"Otto was lying in the kitchen." Said by a bot that hasn't reported the body itself.</summary>
    BodyPlace,

    /// <summary>"What do you say to that, Ida?"</summary>
    Challenge,

    /// <summary>"Was anybody with you, Ida?"</summary>
    Company,

    /// <summary>"Who was it, then, Ida?"</summary>
    Instead,

    /// <summary>"That's only a guess, so I skip."</summary>
    Thin,

    /// <summary>"Yes, I'm for Ida." The answer to somebody who wants to vote for her.</summary>
    Agreed,

    /// <summary>"No, I'm for Ida." The answer to somebody who wants to vote for another player.</summary>
    Contrary,

    /// <summary>"Ida, as I said."</summary>
    Stays,

    /// <summary>"Ida finds every body."</summary>
    Finds,

    /// <summary>"Ida wasn't in the kitchen."</summary>
    Lies,

    /// <summary>"I haven't seen Ida", who hasn't said where she was.</summary>
    Unseen,

    /// <summary>"Nobody saw Ida in the kitchen", where she says that she was.</summary>
    Unproven,

    /// <summary>"Otto is right about Ida."</summary>
    Told,

    /// <summary>"Only Ida and Otto were near."</summary>
    Nearby,

    /// <summary>"Nobody was near."</summary>
    Alone,

    /// <summary>"Ida." The answer to "who gets your vote?"</summary>
    Names,

    /// <summary>"Ida for me, too."</summary>
    Joins,

    /// <summary>"I haven't seen Ida either." This also announces a vote for her.</summary>
    Neither,

    /// <summary>"You're so quiet, Ida. Who did you see?"</summary>
    Nudges,

    /// <summary>"Did nobody see anything?"</summary>
    Wonders,

    /// <summary>"Did anybody else see that?"</summary>
    Presses,

    /// <summary>"No, I was in the kitchen." The answer to a mere question.</summary>
    NotMe,

    /// <summary>"No."</summary>
    No,

    /// <summary>"Yes, I was there."</summary>
    Admits,

    /// <summary>"Just listening." The answer to "why so quiet?"</summary>
    Listens,

    /// <summary>"I only asked."</summary>
    Asked,

    /// <summary>"I'd skip this one."</summary>
    Proposes,

    /// <summary>"Skip, then."</summary>
    Assents,

    /// <summary>"Because I have no proof." The answer to "why do you skip?"</summary>
    Cautious,

    /// <summary>"Then I missed you, Ida."</summary>
    Concedes,

    /// <summary>"Ida was with me at first, but then she left."</summary>
    Parted,
}
