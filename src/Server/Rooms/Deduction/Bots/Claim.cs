using System.Numerics;
using Maps;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Bots;

/// <summary>What somebody says at the table, in a form that bots understand.</summary>
/// <param name="Whom">Of whom he says it, or whom he asks; null when he asks everybody.</param>
/// <param name="With">Who is dead there, or who was there too, or after whom he asks.</param>
sealed record Claim(Suspect By, ClaimKind Kind, Suspect? Whom = null, Suspect? With = null)
{
    static readonly ClaimKind[] sQuestions =
    [
        ClaimKind.AsksWhere, ClaimKind.AsksWhat, ClaimKind.AsksSight, ClaimKind.AsksBody, ClaimKind.AsksGuilt, ClaimKind.AsksWhy,
        ClaimKind.AsksCertainty, ClaimKind.AsksVote, ClaimKind.AsksTrust, ClaimKind.AsksSide, ClaimKind.AsksCompany, ClaimKind.AsksRoom, ClaimKind.AsksOther,
        ClaimKind.AsksWaiver,
    ];

    /// <summary>In which words he says it, where those of its kind do not fit.</summary>
    public Wording? Wording { get; init; }

    /// <summary>He was asked and has said something, though nothing that anybody could answer.</summary>
    public bool IsVague { get; init; }

    /// <summary>Nobody was with him, as he says.</summary>
    public bool IsAlone { get; init; }

    /// <summary>He wants to know whether the other one is for the same.</summary>
    public bool IsOffer { get; init; }

    /// <summary>Why he votes so, when he has not said it yet.</summary>
    public Claim? Because { get; init; }

    /// <summary>Where he says that he saw him: beside a body or in a room; empty when he does not say.</summary>
    public MapShape[] Where { get; init; } = Around(With);

    /// <summary>Where the other one says that he was himself, and this one says that he was not.</summary>
    public MapShape[] Denied { get; init; } = [];

    /// <summary>The name of the room where he was.</summary>
    public string Room { get; init; } = "";

    /// <summary>He is said to have been there, and not where he says himself: he may still have gone from the one to the other.</summary>
    public bool TellsOtherRoom => Where.Length > 0 && Denied.Length > 0;

    /// <summary>Whoever says it tells by it where he was himself.</summary>
    public bool TellsOwnPlace => Kind is ClaimKind.Place or ClaimKind.Found || Wording == Bots.Wording.Absent || (Kind == ClaimKind.Clean && Where.Length > 0);

    public bool Blames => Kind is ClaimKind.Did or ClaimKind.Near or ClaimKind.Odd;

    /// <summary>He puts the blame on him, or wants him out.</summary>
    public bool Names => Blames || Kind is ClaimKind.Votes or ClaimKind.Turns;

    /// <summary>He will vote for nobody.</summary>
    public bool Waives => Kind is ClaimKind.OneWord or ClaimKind.HadTime or ClaimKind.Skips;

    /// <summary>Whoever is meant will want to say something to it.</summary>
    public bool Provokes => Names || Kind is ClaimKind.Missed or ClaimKind.Recalls || (Kind == ClaimKind.Seen && Wording is null);

    /// <summary>Who has said this can vote so without belying himself.</summary>
    public bool GoesWith(string vote) => Kind switch
    {
        ClaimKind.Did or ClaimKind.Near or ClaimKind.Odd or ClaimKind.Turns or ClaimKind.Votes => vote == Whom!.Id,
        ClaimKind.Clean or ClaimKind.Believes => vote != Whom!.Id,
        ClaimKind.OneWord or ClaimKind.HadTime or ClaimKind.Skips => vote == Meeting.kSkip,
        _ => true,
    };

    /// <summary>He has seen him somewhere.</summary>
    public bool HasSeen => Kind is ClaimKind.Did or ClaimKind.Near or ClaimKind.Seen or ClaimKind.Clean || Denied.Length > 0;

    /// <summary>It tells whether he has seen him.</summary>
    public bool IsOfSight => HasSeen || Kind == ClaimKind.Missed || Wording == Bots.Wording.Unseen;

    /// <summary>It does not say anything, it wants to know.</summary>
    public bool IsQuestion => sQuestions.Contains(Kind);

    /// <summary>He has nothing to tell to what was asked.</summary>
    public bool IsBlank => Kind is ClaimKind.SawNothing or ClaimKind.Missed or ClaimKind.Undecided or ClaimKind.Spares;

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

    /// <summary>Who named him at the last meeting is dead now.</summary>
    Recalls,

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

    /// <summary>What did you see, what do you think?</summary>
    AsksWhat,

    /// <summary>Whom did you see?</summary>
    AsksSight,

    /// <summary>Where did he lie?</summary>
    AsksBody,

    /// <summary>Was it you?</summary>
    AsksGuilt,

    /// <summary>Why him?</summary>
    AsksWhy,

    /// <summary>Are you sure?</summary>
    AsksCertainty,

    /// <summary>For whom do you vote?</summary>
    AsksVote,

    /// <summary>Why do you vote for nobody?</summary>
    AsksWaiver,

    /// <summary>Do you believe me?</summary>
    AsksTrust,

    /// <summary>Which of them do you believe?</summary>
    AsksSide,

    /// <summary>You saw me, right?</summary>
    AsksCompany,

    /// <summary>Was anybody in that room?</summary>
    AsksRoom,

    /// <summary>Something that he does not understand.</summary>
    AsksOther,

    /// <summary>I can't tell you anything about it.</summary>
    SawNothing,

    /// <summary>Those two I met.</summary>
    Met,

    /// <summary>I did not see him.</summary>
    Missed,

    /// <summary>I have nothing against him.</summary>
    Spares,

    /// <summary>I am sure of it.</summary>
    Certain,

    /// <summary>I do not know yet.</summary>
    Undecided,

    /// <summary>You may ask.</summary>
    Shrugs,

    /// <summary>I believe you.</summary>
    Believes,

    /// <summary>I do not believe you.</summary>
    Distrusts,

    /// <summary>Let us leave it at that.</summary>
    Unsure,

    /// <summary>Nobody else saw it: that is not enough for me.</summary>
    OneWord,

    /// <summary>He may have gone from the one place to the other: that is not enough for me.</summary>
    HadTime,

    /// <summary>I vote for him.</summary>
    Votes,

    /// <summary>I have changed my mind: it was him.</summary>
    Turns,

    /// <summary>I vote for nobody.</summary>
    Skips,
}

/// <summary>Other words for the same claims, each fit for one moment.</summary>
enum Wording
{
    /// <summary>He is a devil, as I have seen before.</summary>
    Knows,

    /// <summary>It was you, and I saw it.</summary>
    You,

    /// <summary>Not me, I was in that room.</summary>
    Denies,

    /// <summary>I was there, whatever you say.</summary>
    Insists,

    /// <summary>As I have said, in that room.</summary>
    Again,

    /// <summary>I was in the room for which you ask.</summary>
    Present,

    /// <summary>I was in the room for which you ask, but that was before.</summary>
    Earlier,

    /// <summary>Yes, he was with me.</summary>
    Confirms,

    /// <summary>I was there and have not seen him.</summary>
    Absent,

    /// <summary>What do you say to that?</summary>
    Challenge,

    /// <summary>Was anybody with you?</summary>
    Company,

    /// <summary>Who was it, if not you?</summary>
    Instead,

    /// <summary>He says so, and that is all there is against the other.</summary>
    Thin,

    /// <summary>Yes, I am for him, too.</summary>
    Agreed,

    /// <summary>No, I am for somebody else.</summary>
    Contrary,

    /// <summary>That one, as I have said.</summary>
    Stays,

    /// <summary>He always finds them.</summary>
    Finds,

    /// <summary>He can't have been where he says.</summary>
    Lies,

    /// <summary>I have not seen him, and he has not said where he was.</summary>
    Unseen,

    /// <summary>Nobody has seen him where he says that he was.</summary>
    Unproven,

    /// <summary>Somebody else has convinced me.</summary>
    Told,

    /// <summary>Only those were near.</summary>
    Nearby,

    /// <summary>Nobody was near.</summary>
    Alone,

    /// <summary>That one, to who asks for whom I vote.</summary>
    Names,

    /// <summary>I vote for him too.</summary>
    Joins,

    /// <summary>I have not seen him either, and vote for him too.</summary>
    Neither,

    /// <summary>You have said nothing yet.</summary>
    Nudges,

    /// <summary>Has nobody seen anything?</summary>
    Wonders,

    /// <summary>Has anybody else seen what that one says?</summary>
    Presses,

    /// <summary>No, I was in that room: to who only asks.</summary>
    NotMe,

    /// <summary>No.</summary>
    No,

    /// <summary>Yes, I was there.</summary>
    Admits,

    /// <summary>I say nothing because I have nothing to say.</summary>
    Listens,

    /// <summary>I have only asked him something.</summary>
    Asked,

    /// <summary>I would vote for nobody.</summary>
    Proposes,

    /// <summary>So would I.</summary>
    Assents,

    /// <summary>I vote for nobody because nothing is proved.</summary>
    Cautious,

    /// <summary>I have not noticed you there, but if you say so.</summary>
    Concedes,

    /// <summary>He was with me, as I have said, but not to the end.</summary>
    Parted,
}
