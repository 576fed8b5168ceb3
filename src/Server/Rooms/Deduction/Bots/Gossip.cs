using System.Numerics;
using System.Text.Json;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The talk at the table: who has claimed what.</summary>
sealed class Gossip
{
    readonly MysteryMatch mMatch;
    readonly Dictionary<string, string> mHeroes = [];

    /// <summary>Rooms as players call them, the longest names first: a master bedroom is no bedroom.</summary>
    readonly List<(string Name, MapShape[] Area)> mRooms;
    readonly List<Claim> mClaims = [];
    readonly Interpreter mInterpreter;

    /// <summary>Those from whom the table waits for a word.</summary>
    readonly HashSet<Suspect> mAwaited = [];

    /// <summary>Those who have said anything at all.</summary>
    readonly HashSet<Suspect> mSpoke = [];

    public Gossip(MysteryMatch match)
    {
        mMatch = match;
        foreach (JsonElement hero in match.Room.World.Content.Config("jsons/heros").GetProperty("heros").EnumerateArray())
            mHeroes[hero.GetProperty("bid").GetString()!] = hero.GetProperty("hnm").GetString()!;
        JsonElement texts = match.Room.World.Content.Texts("deduction");
        RoomNames = match.Map.Rooms.Select(room => room.Name).Where(key => key.Length > 0).Distinct()
            .ToDictionary(key => key, key => texts.GetProperty(key).GetString()!);
        mRooms = [.. match.Map.Rooms.Where(room => room.Name.Length > 0).GroupBy(room => RoomNames[room.Name])
            .Select(alike => (alike.Key, alike.SelectMany(room => room.Area).ToArray())).OrderByDescending(room => room.Key.Length)];
        mInterpreter = new Interpreter(match, this, HeroOf);
    }

    public Suspect? Victim { get; private set; }

    /// <summary>Whom most people put the blame on, if anybody.</summary>
    public Suspect? MostBlamed => mClaims.Where(c => c.Blames && c.Whom is { IsPlaying: true } && !IsTakenBack(c)).GroupBy(c => c.Whom)
        .MaxBy(g => g.Sum(c => c.Kind == ClaimKind.Did ? 2 : 1))?.Key;

    /// <summary>Whoever has said so has cleared him since.</summary>
    bool IsTakenBack(Claim blame) =>
        mClaims.FindLast(c => c.By == blame.By && c.Whom == blame.Whom && (c.Blames || c.Kind == ClaimKind.Clean)) is { Kind: ClaimKind.Clean };

    /// <summary>Who says that he did it.</summary>
    public Suspect? AccuserOf(Suspect who) => mClaims.Find(c => c.Kind == ClaimKind.Did && c.Whom == who)?.By;

    /// <summary>Somebody says that he saw who did it.</summary>
    public bool HasWitness => mClaims.Exists(c => c.Kind == ClaimKind.Did);

    /// <summary>He has said nothing that matters, or nothing since somebody asked or blamed him.</summary>
    public bool IsAwaited(Suspect who) => mAwaited.Contains(who);

    /// <summary>Everybody wants to hear from him: he has called them, or somebody asked or blamed him.</summary>
    public bool IsAsked(Suspect who) => who == mMatch.Meeting.CalledBy || mClaims.Exists(c => c.Whom == who && (c.Blames || c.IsQuestion));

    public bool IsBlamed(Suspect who) => mClaims.Exists(c => c.Blames && c.Whom == who);

    /// <summary>Whom somebody wanted out at the last meeting who still plays, before he was killed himself.</summary>
    public Claim? LastWords { get; private set; }

    /// <summary>For whom each has voted at the last meeting, if all have seen it.</summary>
    readonly Dictionary<Suspect, string> mVotes = [];

    public void Begin(Suspect? victim)
    {
        LastWords = mMatch.Suspects.Where(s => s.Body is not null).OrderByDescending(s => s == victim)
            .Select(LastWordsOf).FirstOrDefault(words => words is not null);
        mVotes.Clear();
        mClaims.Clear();
        Victim = victim;
        mAwaited.Clear();
        mAwaited.UnionWith(mMatch.Living);
        mSpoke.Clear();
        mInterpreter.Begin();
    }

    /// <summary>His vote tells it best; without one only what he has not taken back.</summary>
    Claim? LastWordsOf(Suspect dead)
    {
        Suspect? named = mVotes.TryGetValue(dead, out string? vote) ? mMatch.Find(vote) : NamedBy(dead);
        if (named is not { IsPlaying: true } || (vote is null && Belies(dead, named.Id))) return null;
        return new Claim(dead, ClaimKind.Votes, named);
    }

    public void VotesAreKnown()
    {
        if (mMatch.Room.Settings.AnonymousVotes) return;
        foreach (Suspect voter in mMatch.Suspects.Where(s => s.Vote.Length > 0)) mVotes[voter] = voter.Vote;
    }

    /// <summary>Whom the one who called has found: who names the killer at once has seen him there.</summary>
    public Suspect? FoundBy(Suspect caller) => caller == mMatch.Meeting.CalledBy ? Victim : null;

    public void Add(Claim claim)
    {
        mClaims.Add(claim);
        mSpoke.Add(claim.By);
        mAwaited.Remove(claim.By);
        if (claim.Whom is { } whom && (claim.Names || claim.IsQuestion)) mAwaited.Add(whom);
    }

    /// <summary>He has had his say, though there was nothing new in it.</summary>
    public void Heard(Suspect who) => mAwaited.Remove(who);

    /// <summary>In which room somebody else says that he saw him, unless he has admitted that he was there earlier.</summary>
    public Claim? SightingOf(Suspect who) => mClaims.Exists(c => c.By == who && c.Kind == ClaimKind.Before) ? null
        : mClaims.FindLast(c => (c.Blames || c.Kind == ClaimKind.Seen) && c.Whom == who && c.Room.Length > 0 && c.Where.Length > 0);

    /// <summary>Somebody else saw him there, too.</summary>
    public bool IsSeconded(Suspect who) => mClaims.Exists(c => c.Kind == ClaimKind.Seconds && c.Whom == who);

    /// <summary>Whoever votes so has said something else at this table, and has not taken it back.</summary>
    public bool Belies(Suspect voter, string vote)
    {
        List<Claim> said = mClaims.FindAll(claim => claim.By == voter && claim.Whom is null or { IsPlaying: true });
        int turn = said.FindLastIndex(claim => claim.Kind is ClaimKind.Turns or ClaimKind.Skips);
        Claim? blame = said.FindLast(claim => claim.Blames);
        return said.Skip(turn).Any(claim => (!claim.Blames || claim == blame) && !claim.GoesWith(vote));
    }

    /// <summary>The same has been said already. That somebody was not where he says is something new.</summary>
    public bool IsOld(Claim claim) => mClaims.Exists(
        c => (c.Kind == claim.Kind || c.Because?.Kind == claim.Kind) && c.Whom == claim.Whom && (claim.Denied.Length == 0 || c.Denied.Length > 0)
            && (c.By == claim.By || claim.Kind is ClaimKind.Near or ClaimKind.Seen or ClaimKind.OneWord or ClaimKind.HadTime || claim.IsQuestion));

    /// <summary>Says of what is at that place in which room it was; between two rooms in the nearer one.</summary>
    public Claim Locate(Suspect speaker, ClaimKind kind, Vector2 place)
    {
        var (name, area) = mRooms.MinBy(room => room.Area.Min(piece => piece.DistanceTo(place)));
        return new Claim(speaker, kind) { Room = name, Where = area };
    }

    /// <summary>What a player's words claim; nothing when he only talks.</summary>
    public List<Claim> Understand(Suspect speaker, string text)
    {
        mSpoke.Add(speaker);
        return mInterpreter.ClaimsOf(speaker, text);
    }

    /// <summary>What players say next may answer this line of a bot.</summary>
    public void Note(Claim claim, string line) => mInterpreter.Hear(claim.By, line, claim.Names);

    /// <summary>Where he says that he was, be it by the way.</summary>
    public Claim? AlibiOf(Suspect who) => mClaims.FindLast(claim => claim.By == who && claim.TellsOwnPlace) switch
    {
        { Kind: ClaimKind.Clean } told => told with { Kind = ClaimKind.Place, Wording = null, Whom = null, With = told.Whom },
        { Kind: ClaimKind.Found or ClaimKind.Missed } told => told with { Kind = ClaimKind.Place, Wording = null, Whom = null, With = null },
        var told => told,
    };

    /// <summary>In which room he was, as he says himself, or who was with him; null when the table has not heard it yet.</summary>
    public string? RoomOf(Suspect who) => (AlibiOf(who) ?? mClaims.FindLast(claim =>
        (claim.Kind == ClaimKind.Place && claim.With == who) || (claim is { Kind: ClaimKind.Clean, Room.Length: > 0 } && claim.Whom == who)))?.Room;

    /// <summary>Who has put the blame on him, the last one first.</summary>
    public IEnumerable<Suspect> AccusersOf(Suspect who) =>
        mClaims.Where(claim => claim.Blames && claim.Whom == who && claim.By.IsPlaying && !IsTakenBack(claim)).Select(claim => claim.By).Reverse();

    /// <summary>Most have spoken by now, and he has not said a word.</summary>
    public bool IsSilent(Suspect who) => !mSpoke.Contains(who) && mSpoke.Count * 2 > mMatch.Living.Count();

    /// <summary>So many times a bot has wanted to hear something from somebody who was not blamed.</summary>
    public int Questions => mClaims.Count(claim => claim.By.IsBot && (claim.Kind == ClaimKind.AsksWhere || claim.Wording == Wording.Nudges));

    /// <summary>So many times a bot has told of somebody who came by.</summary>
    public int Sightings => mClaims.Count(claim => claim is { By.IsBot: true, Kind: ClaimKind.Seen, Wording: null });

    /// <summary>So many bots have wanted to know for whom somebody votes.</summary>
    public int Polls => mClaims.Count(claim => claim is { By.IsBot: true, Kind: ClaimKind.AsksVote });

    public bool HasAsked(Suspect speaker, Suspect who) => mClaims.Exists(claim => claim.IsQuestion && claim.By == speaker && claim.Whom == who);

    /// <summary>Somebody would rather vote for nobody.</summary>
    public bool HasProposedToSkip => mClaims.Exists(claim => claim.Kind == ClaimKind.Skips);

    /// <summary>Somebody else has already said the same against him; what one has seen himself is still worth saying.</summary>
    public bool IsKnown(Claim reason) => reason.Wording == Wording.Told || (reason.Kind != ClaimKind.Did && mClaims.Exists(claim =>
        claim.By != reason.By && (claim.Because ?? claim) is var told && (told.Kind, told.Whom, told.Wording) == (reason.Kind, reason.Whom, reason.Wording)));

    /// <summary>So many have said aloud that they agree with those who blame him.</summary>
    public int FollowersAgainst(Suspect who) =>
        mClaims.Count(claim => claim.Whom == who && (claim.Because ?? claim).Wording is Wording.Told or Wording.Joins or Wording.Neither);

    /// <summary>What he has said against him last, best what he has seen himself.</summary>
    public Claim? BlameOf(Suspect speaker, Suspect who) => mClaims.Select(claim => claim.Because ?? claim)
        .Where(claim => claim.Blames && claim.By == speaker && claim.Whom == who).OrderBy(claim => claim.HasSeen).LastOrDefault();

    /// <summary>What he has said last of whether he had seen him.</summary>
    public Claim? SightBy(Suspect speaker, Suspect who) => mClaims.Select(claim => claim.Because ?? claim)
        .LastOrDefault(claim => claim.By == speaker && claim.Whom == who && claim.IsOfSight);

    /// <summary>He has said aloud that he would vote for nobody.</summary>
    public bool HasWaived(Suspect who) => mClaims.Exists(claim => claim.By == who && claim.Waives);

    /// <summary>Who has said so last, but for the one who asks.</summary>
    public Suspect? LastSceptic(Suspect asker) => mClaims.FindLast(claim => claim.By != asker && claim.By.IsPlaying && claim.Waives)?.By;

    /// <summary>He has said aloud that he holds him for a devil, or will vote for him.</summary>
    public bool HasNamed(Suspect speaker, Suspect who) =>
        mClaims.Exists(claim => claim.By == speaker && claim.Whom == who && claim.Names);

    /// <summary>Whom he has last blamed, or wanted out.</summary>
    public Suspect? NamedBy(Suspect who) => mClaims.FindLast(claim => claim.Names && claim.By == who)?.Whom;

    /// <summary>In which room he says that he saw somebody.</summary>
    public Claim? SeenBy(Suspect who) => mClaims.FindLast(claim => claim is { Kind: ClaimKind.Seen, Wording: null, Whom.IsPlaying: true } && claim.By == who);

    /// <summary>Half of the others have named him.</summary>
    public bool IsLost(Suspect who) =>
        mClaims.Where(claim => claim.Names && claim.Whom == who && claim.By.IsPlaying).Select(claim => claim.By).Distinct().Count() * 2
            >= mMatch.Living.Count() - 1;

    /// <summary>So many say that they have seen him do it, or beside the victim.</summary>
    public int WitnessesAgainst(Suspect who) => mClaims.Where(claim => claim.Whom == who && claim.By.IsPlaying
        && (claim.Because ?? claim) is { Blames: true, HasSeen: true }).Select(claim => claim.By).Distinct().Count();

    /// <summary>For whom he has said that he votes, or whom he has seen beside the victim: to that he stands, if he has not waived since.</summary>
    public Suspect? PledgeOf(Suspect who) => mClaims.FindLast(claim => claim.By == who && claim.Kind
        is ClaimKind.Votes or ClaimKind.Turns or ClaimKind.Near or ClaimKind.Skips or ClaimKind.OneWord or ClaimKind.HadTime)
        is { Kind: ClaimKind.Votes or ClaimKind.Turns or ClaimKind.Near, Whom: { IsPlaying: true } pledged } ? pledged : null;

    /// <summary>Somebody has changed his mind and is for him now.</summary>
    public bool HasWonOver(Suspect whom) => mClaims.Exists(claim => claim.Kind == ClaimKind.Turns && claim.Whom == whom);

    /// <summary>Whom he says that he met.</summary>
    public IEnumerable<Suspect> MetBy(Suspect who) => mClaims
        .Where(claim => claim.By == who && claim.Kind is ClaimKind.Clean or ClaimKind.Place or ClaimKind.Seen)
        .Select(claim => claim.Whom ?? claim.With).OfType<Suspect>()
        .Where(other => other.IsPlaying && SightBy(who, other)?.HasSeen != false).Distinct();

    /// <summary>He has changed his mind once: nobody does so again and again.</summary>
    public bool HasTurned(Suspect who) => mClaims.Exists(claim => claim.By == who && claim.Kind == ClaimKind.Turns);

    /// <summary>On whom he has last put the blame.</summary>
    public Suspect? BlamedBy(Suspect who) => mClaims.FindLast(claim => claim.Blames && claim.By == who)?.Whom;

    /// <summary>Rooms as players call them, by their keys on the map.</summary>
    public IReadOnlyDictionary<string, string> RoomNames { get; }

    /// <summary>The first of those named that there is here.</summary>
    public (string Name, MapShape[] Area)? RoomOf(string[] keys) => keys.Length == 0 ? null : mRooms.Find(room => room.Name == RoomNames[keys[0]]);

    string HeroOf(Suspect who) => mHeroes[mMatch.Room.World.Heroes.BuildLooks(who.Seat.Account).BaseId];
}
