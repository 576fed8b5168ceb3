using System.Numerics;
using System.Text.Json;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Everything that players and bots have claimed at the current meeting.</summary>
sealed class Gossip
{
    readonly MysteryMatch mMatch;

    /// <summary>Names of the heroes, by their ids.</summary>
    readonly Dictionary<string, string> mHeroes = [];

    /// <summary>Names and areas of the rooms, beginning with the longest name. Where two areas overlap, the first room counts.</summary>
    readonly List<(string Name, MapShape[] Area)> mRooms;
    readonly List<Claim> mClaims = [];
    readonly Interpreter mInterpreter;

    /// <summary>Players who are expected to say something.</summary>
    readonly HashSet<Suspect> mAwaited = [];

    /// <summary>Players who have said anything at all.</summary>
    readonly HashSet<Suspect> mSpeakers = [];

    public Gossip(MysteryMatch match)
    {
        mMatch = match;
        foreach (JsonElement hero in match.Room.World.Content.Config("jsons/heros").GetProperty("heros").EnumerateArray())
            mHeroes[hero.GetProperty("bid").GetString()!] = hero.GetProperty("hnm").GetString()!;
        JsonElement texts = match.Room.World.Content.Texts("deduction");
        DisplayRoomNameScript[] namedRooms = [.. match.Map.Rooms.Where(room => room.Name.Length > 0)];
        RoomNames = namedRooms.Select(room => room.Name).Distinct().ToDictionary(key => key, key => texts.GetProperty(key).GetString()!);
        var roomsByName = namedRooms.GroupBy(room => RoomNames[room.Name]).OrderByDescending(alike => alike.Key.Length);
        mRooms = [.. roomsByName.Select(alike => (alike.Key, alike.SelectMany(room => room.Area).ToArray()))];
        mInterpreter = new Interpreter(match, this, HeroOf);
    }

    public Suspect? Victim { get; private set; }

    /// <summary>The living player against whom most has been said; null if nobody is blamed. "Ida did it" counts twice as much as a suspicion.</summary>
    public Suspect? MostBlamed
    {
        get
        {
            var accusations = mClaims.Where(claim => claim.Blames && claim.Whom is { IsPlaying: true } && !IsTakenBack(claim));
            var byAccused = accusations.GroupBy(claim => claim.Whom);
            return byAccused.MaxBy(against => against.Sum(claim => claim.Kind == ClaimKind.Did ? 2 : 1))?.Key;
        }
    }

    /// <summary>Whether the speaker has cleared the blamed player since.</summary>
    bool IsTakenBack(Claim blame)
    {
        Claim? last = mClaims.FindLast(c => c.By == blame.By && c.Whom == blame.Whom && (c.Blames || c.Kind == ClaimKind.Clean));
        return last is { Kind: ClaimKind.Clean };
    }

    /// <summary>The first player who claims that this one is the killer; null if nobody does.</summary>
    public Suspect? EyewitnessAgainst(Suspect who) => mClaims.Find(c => c.Kind == ClaimKind.Did && c.Whom == who)?.By;

    /// <summary>True if somebody says that they know who did it.</summary>
    public bool HasWitness => mClaims.Exists(c => c.Kind == ClaimKind.Did);

    /// <summary>Whether the player is expected to say something, as at the start of the meeting and after somebody has asked or blamed them.</summary>
    public bool IsAwaited(Suspect who) => mAwaited.Contains(who);

    /// <summary>Whether everybody wants to hear from the player, because they have called the meeting or were asked or blamed.</summary>
    public bool IsAsked(Suspect who) => who == mMatch.Meeting.CalledBy || mClaims.Exists(c => c.Whom == who && (c.Blames || c.IsQuestion));

    public bool IsBlamed(Suspect who) => mClaims.Exists(c => c.Blames && c.Whom == who);

    /// <summary>A victim's vote or accusation at the last meeting. Null if there is none, or if its target no longer plays.</summary>
    public Claim? LastWords { get; private set; }

    /// <summary>Votes of the last meeting, unless they were anonymous.</summary>
    readonly Dictionary<Suspect, string> mVotes = [];

    public void Begin(Suspect? victim)
    {
        // If several players have died, the one who was found comes first.
        var dead = mMatch.Suspects.Where(s => s.Body is not null).OrderByDescending(s => s == victim);
        // The claims and votes are still those of the last meeting.
        LastWords = dead.Select(LastWordsOf).FirstOrDefault(words => words is not null);
        mVotes.Clear();
        mClaims.Clear();
        Victim = victim;
        mAwaited.Clear();
        mAwaited.UnionWith(mMatch.Living);
        mSpeakers.Clear();
        mInterpreter.Begin();
    }

    /// <summary>
    /// The dead player's vote against somebody at the last meeting. If it isn't known, their last accusation counts as one, unless they have taken it back.
    /// Null if there is none, or if its target no longer plays.
    /// </summary>
    Claim? LastWordsOf(Suspect dead)
    {
        Suspect? target;
        if (mVotes.TryGetValue(dead, out string? vote)) target = mMatch.Find(vote);
        else
        {
            target = NamedBy(dead);
            bool isTakenBack = target is not null && Contradicts(dead, target.Id);
            if (isTakenBack) return null;
        }
        return target is { IsPlaying: true } ? new Claim(dead, ClaimKind.Votes, target) : null;
    }

    /// <summary>Remembers how everybody has voted, unless votes are anonymous.</summary>
    public void RememberVotes()
    {
        if (mMatch.Room.Settings.AnonymousVotes) return;
        foreach (Suspect voter in mMatch.Suspects.Where(s => s.Vote.Length > 0)) mVotes[voter] = voter.Vote;
    }

    /// <summary>The victim, if this player has reported the body; otherwise null.</summary>
    public Suspect? FoundBy(Suspect caller) => caller == mMatch.Meeting.CalledBy ? Victim : null;

    public void Add(Claim claim)
    {
        mClaims.Add(claim);
        mSpeakers.Add(claim.By);
        mAwaited.Remove(claim.By);
        if (claim.Whom is { } whom && (claim.Names || claim.IsQuestion)) mAwaited.Add(whom);
    }

    /// <summary>Called when the player has spoken, but said nothing new. They are no longer expected to say something.</summary>
    public void StopAwaiting(Suspect who) => mAwaited.Remove(who);

    /// <summary>Somebody's claim to have seen the player in a room; null if there is none, or if the player has admitted to an earlier visit.</summary>
    public Claim? SightingOf(Suspect who)
    {
        bool hasAdmittedVisit = mClaims.Exists(c => c.By == who && c.Kind == ClaimKind.Before);
        if (hasAdmittedVisit) return null;
        // "Ida wasn't in the kitchen" names a room, but has no area where she was seen.
        return mClaims.FindLast(c => (c.Blames || c.Kind == ClaimKind.Seen) && c.Whom == who && c.Room.Length > 0 && c.Where.Length > 0);
    }

    /// <summary>Whether somebody has confirmed where the player was seen.</summary>
    public bool IsSeconded(Suspect who) => mClaims.Exists(c => c.Kind == ClaimKind.Seconds && c.Whom == who);

    /// <summary>Whether this vote would contradict what the player has said at this meeting and not taken back.</summary>
    public bool Contradicts(Suspect voter, string vote)
    {
        List<Claim> said = mClaims.FindAll(claim => claim.By == voter && (claim.Whom is null or { IsPlaying: true }));
        // "I've changed my mind" and "I skip" take back everything before them.
        int lastTurn = said.FindLastIndex(claim => claim.Kind is ClaimKind.Turns or ClaimKind.Skips);
        if (lastTurn > 0) said.RemoveRange(0, lastTurn);
        // Of several accusations, only the last one counts.
        Claim? lastBlame = said.FindLast(claim => claim.Blames);
        said.RemoveAll(claim => claim.Blames && claim != lastBlame);
        return said.Exists(claim => !claim.GoesWith(vote));
    }

    /// <summary>Whether the claim only repeats an earlier one. A claim that is the first to deny another player's alibi counts as new.</summary>
    public bool IsOld(Claim claim)
    {
        // Nobody repeats what another player has asked, or "Ida was in the kitchen". But "Ida did it" is new from each speaker.
        bool isEnoughFromOne = claim.IsQuestion || claim.Kind is ClaimKind.Near or ClaimKind.Seen or ClaimKind.OneWord or ClaimKind.HadTime;
        return mClaims.Exists(SaysTheSame);

        bool SaysTheSame(Claim known)
        {
            // "Ida did it. That's my vote." has already said "Ida did it".
            bool isSameKind = known.Kind == claim.Kind || known.Because?.Kind == claim.Kind;
            if (!isSameKind || known.Whom != claim.Whom) return false;
            if (!isEnoughFromOne && known.By != claim.By) return false;
            bool isFirstDenial = claim.Denied.Length > 0 && known.Denied.Length == 0;
            return !isFirstDenial;
        }
    }

    /// <summary>Makes a claim that names the room of a position; between two rooms, the nearer one.</summary>
    public Claim Locate(Suspect speaker, ClaimKind kind, Vector2 place)
    {
        var (name, area) = mRooms.MinBy(room => room.Area.Min(piece => piece.DistanceTo(place)));
        return new Claim(speaker, kind) { Room = name, Where = area };
    }

    /// <summary>Notes that a player has spoken, and finds the claims in the message.</summary>
    public List<Claim> Understand(Suspect speaker, string text)
    {
        mSpeakers.Add(speaker);
        return mInterpreter.ClaimsOf(speaker, text);
    }

    /// <summary>Notes a bot's message, since the next message of a player may answer it.</summary>
    public void Note(Claim claim, string line) => mInterpreter.Hear(claim.By, line, claim.Names);

    /// <summary>The player's last claim of where they were, even if they said it only in passing; null if there is none.</summary>
    public Claim? AlibiOf(Suspect who) => mClaims.FindLast(claim => claim.By == who && claim.TellsOwnPlace) switch
    {
        // "Ida was with me in the kitchen": Ida was the companion.
        { Kind: ClaimKind.Clean } told => told with { Kind = ClaimKind.Place, Wording = null, Whom = null, With = told.Whom },
        // "I found Otto in the kitchen", "I was in the kitchen, too, and didn't see Ida": the speaker had no companion.
        { Kind: ClaimKind.Found or ClaimKind.Missed } told => told with { Kind = ClaimKind.Place, Wording = null, Whom = null, With = null },
        var told => told,
    };

    /// <summary>Room in which the player was, according to themselves, a companion or a defender; null if none of them has said it yet.</summary>
    public string? RoomOf(Suspect who)
    {
        return (AlibiOf(who) ?? mClaims.FindLast(PlacesThem))?.Room;

        bool PlacesThem(Claim claim) => claim.Kind switch
        {
            ClaimKind.Place => claim.With == who,
            ClaimKind.Clean => claim.Whom == who && claim.Room.Length > 0,
            _ => false,
        };
    }

    /// <summary>Living players who accuse this player, beginning with the latest accusation.</summary>
    public IEnumerable<Suspect> AccusersOf(Suspect who) =>
        mClaims.Where(claim => claim.Blames && claim.Whom == who && claim.By.IsPlaying && !IsTakenBack(claim)).Select(claim => claim.By).Reverse();

    /// <summary>Whether the player has said nothing at all, although most others have.</summary>
    public bool IsSilent(Suspect who) => !mSpeakers.Contains(who) && mSpeakers.Count * 2 > mMatch.Living.Count();

    /// <summary>Number of times that bots have asked somebody "where were you?" or "you're so quiet, who did you see?"</summary>
    public int Questions => mClaims.Count(claim => claim.By.IsBot && (claim.Kind == ClaimKind.AsksWhere || claim.Wording == Wording.Nudges));

    /// <summary>Number of times that bots have told where they saw somebody.</summary>
    public int Sightings => mClaims.Count(claim => claim.By.IsBot && claim.IsMereSighting);

    /// <summary>Number of times that bots have asked for somebody's vote.</summary>
    public int Polls => mClaims.Count(claim => claim is { By.IsBot: true, Kind: ClaimKind.AsksVote });

    public bool HasAsked(Suspect speaker, Suspect who) => mClaims.Exists(claim => claim.IsQuestion && claim.By == speaker && claim.Whom == who);

    /// <summary>True if somebody has said "I skip" or "let's skip". "Nobody else saw it, so I skip" doesn't count.</summary>
    public bool HasProposedToSkip => mClaims.Exists(claim => claim.Kind == ClaimKind.Skips);

    /// <summary>Whether somebody else has already said the same against the player. Never true for "I saw Ida do it", which is always worth saying.</summary>
    public bool IsKnown(Claim reason)
    {
        // This reason only repeats what another player has said.
        if (reason.Wording == Wording.Told) return true;
        return reason.Kind != ClaimKind.Did && mClaims.Exists(SaysTheSame);

        bool SaysTheSame(Claim claim)
        {
            if (claim.By == reason.By) return false;
            Claim known = claim.ReasonOrSelf();
            return known.Kind == reason.Kind && known.Whom == reason.Whom && known.Wording == reason.Wording;
        }
    }

    /// <summary>Number of claims that merely agree with those who blame this player.</summary>
    public int FollowersAgainst(Suspect who) =>
        mClaims.Count(claim => claim.Whom == who && claim.ReasonOrSelf().Wording is Wording.Told or Wording.Joins or Wording.Neither);

    /// <summary>The last thing that the speaker has said against a player, preferably something that they have seen; null if there is none.</summary>
    public Claim? BlameOf(Suspect speaker, Suspect who)
    {
        var reasons = mClaims.Select(claim => claim.ReasonOrSelf());
        Claim[] accusations = [.. reasons.Where(claim => claim.Blames && claim.By == speaker && claim.Whom == who)];
        return Array.FindLast(accusations, claim => claim.HasSeen) ?? accusations.LastOrDefault();
    }

    /// <summary>The speaker's last claim that tells whether they have seen a player; null if there is none.</summary>
    public Claim? SightBy(Suspect speaker, Suspect who) =>
        mClaims.Select(claim => claim.ReasonOrSelf()).LastOrDefault(claim => claim.By == speaker && claim.Whom == who && claim.IsOfSight);

    /// <summary>Whether the player has said that they will skip the vote.</summary>
    public bool HasWaived(Suspect who) => mClaims.Exists(claim => claim.By == who && claim.Waives);

    /// <summary>The living player who was the last to say that they will skip the vote, except for the one who asks; null if there is none.</summary>
    public Suspect? LastSceptic(Suspect asker) => mClaims.FindLast(claim => claim.By != asker && claim.By.IsPlaying && claim.Waives)?.By;

    /// <summary>Whether the speaker has blamed a player, or said that they will vote for them.</summary>
    public bool HasNamed(Suspect speaker, Suspect who) =>
        mClaims.Exists(claim => claim.By == speaker && claim.Whom == who && claim.Names);

    /// <summary>The last player whom this one has blamed, or has said that they will vote for; null if there is none.</summary>
    public Suspect? NamedBy(Suspect who) => mClaims.FindLast(claim => claim.Names && claim.By == who)?.Whom;

    /// <summary>The player's last claim to have seen a living player in a room; null if there is none.</summary>
    public Claim? SeenBy(Suspect who) => mClaims.FindLast(claim => claim.By == who && claim.IsMereSighting && claim.Whom is { IsPlaying: true });

    /// <summary>Whether at least half of the others blame the player or want them out.</summary>
    public bool IsLost(Suspect who)
    {
        int opponents = CountLivingSpeakers(claim => claim.Names && claim.Whom == who);
        int others = mMatch.Living.Count() - 1;
        return opponents * 2 >= others;
    }

    /// <summary>Number of living players who blame the suspect for something that they claim to have seen, such as the murder.</summary>
    public int WitnessesAgainst(Suspect who) => CountLivingSpeakers(claim => claim.Whom == who && claim.ReasonOrSelf() is { Blames: true, HasSeen: true });

    /// <summary>Number of living players who have made a claim of a certain sort.</summary>
    int CountLivingSpeakers(Predicate<Claim> isOfSort)
    {
        HashSet<Suspect> speakers = [.. mClaims.FindAll(isOfSort).Select(claim => claim.By)];
        return speakers.Count(speaker => speaker.IsPlaying);
    }

    /// <summary>
    /// The living player for whom <paramref name="who"/> must vote to be consistent, because <paramref name="who"/> has announced that vote or claims to have
    /// seen that player near the victim. Null if there is none, or if <paramref name="who"/> has said since that they will skip the vote.
    /// </summary>
    public Suspect? PledgeOf(Suspect who)
    {
        // "I vote for Ida", "I saw Ida near Otto" or "I skip"
        Claim? last = mClaims.FindLast(claim => claim.By == who && (claim.Waives || claim.Kind is ClaimKind.Votes or ClaimKind.Turns or ClaimKind.Near));
        if (last is null || last.Waives) return null;
        return last.Whom is { IsPlaying: true } pledged ? pledged : null;
    }

    /// <summary>Whether somebody has changed their mind and is against this player now.</summary>
    public bool HasAnyoneTurnedAgainst(Suspect whom) => mClaims.Exists(claim => claim.Kind == ClaimKind.Turns && claim.Whom == whom);

    /// <summary>Living players of whom this one has said "Ida was with me", "Ida was in the kitchen" or "it wasn't Ida".</summary>
    public IEnumerable<Suspect> MetBy(Suspect who)
    {
        List<Suspect> met = [];
        foreach (Claim claim in mClaims.Where(claim => claim.By == who))
        {
            Suspect? other = claim.Kind switch
            {
                // "Ida was with me", "it wasn't Ida", "Ida was in the kitchen"
                ClaimKind.Clean or ClaimKind.Seen => claim.Whom,
                // "I was in the kitchen with Otto"
                ClaimKind.Place => claim.With,
                _ => null,
            };
            if (other is { IsPlaying: true } && !met.Contains(other) && !WasMissed(other)) met.Add(other);
        }
        return met;

        // Whether `who` has said that they didn't see the other player, and hasn't claimed to have seen them since.
        bool WasMissed(Suspect other) => SightBy(who, other) is { HasSeen: false };
    }

    /// <summary>Whether the player has said that they changed their mind.</summary>
    public bool HasTurned(Suspect who) => mClaims.Exists(claim => claim.By == who && claim.Kind == ClaimKind.Turns);

    /// <summary>The player whom this one has last blamed; null if there is none.</summary>
    public Suspect? BlamedBy(Suspect who) => mClaims.FindLast(claim => claim.Blames && claim.By == who)?.Whom;

    /// <summary>Names of the rooms as players know them, by their keys on the map.</summary>
    public IReadOnlyDictionary<string, string> RoomNames { get; }

    /// <summary>Name and area of the first of these rooms; null if there are none.</summary>
    public (string Name, MapShape[] Area)? FirstRoom(string[] keys) => keys.Length == 0 ? null : mRooms.Find(room => room.Name == RoomNames[keys[0]]);

    string HeroOf(Suspect who) => mHeroes[mMatch.Room.World.Heroes.BuildLooks(who.Seat.Account).BaseId];
}
