using System.Numerics;
using System.Text.Json;
using Maps;

namespace Server.Rooms.Deduction.Bots;

/// <summary>The talk at the table: puts what bots mean into lines of the quick chat, and understands whom people name.</summary>
sealed class Gossip
{
    /// <summary>Of a name without its number so much must be left, with a space on either side: somebody may be called "A1".</summary>
    const int kShortest = 4;
    static readonly char[] sDigits = [.. "0123456789"];

    readonly MysteryMatch mMatch;
    readonly BotRules.TalkRules mRules;
    readonly Phrases mLines;
    readonly Dictionary<string, string> mHeroes = [];

    /// <summary>Rooms as players call them, the longest names first: a master bedroom is no bedroom.</summary>
    readonly List<(string Name, MapShape[] Area)> mRooms;
    readonly List<Claim> mClaims = [];
    readonly HashSet<string> mSaid = [];

    /// <summary>Those from whom the table waits for a word.</summary>
    readonly HashSet<Suspect> mAwaited = [];

    public Gossip(MysteryMatch match, BotRules.TalkRules rules)
    {
        mMatch = match;
        mRules = rules;
        mLines = new Phrases(match.Room.World.Content, "QuickChatGamePlay");
        foreach (JsonElement hero in match.Room.World.Content.Config("jsons/heros").GetProperty("heros").EnumerateArray())
            mHeroes[hero.GetProperty("bid").GetString()!] = hero.GetProperty("hnm").GetString()!;
        JsonElement texts = match.Room.World.Content.Texts("deduction");
        mRooms = [.. match.Map.Rooms.Where(room => room.Name.Length > 0).GroupBy(room => texts.GetProperty(room.Name).GetString()!)
            .Select(alike => (alike.Key, alike.SelectMany(room => room.Area).ToArray())).OrderByDescending(room => room.Key.Length)];
    }

    public Suspect? Victim { get; private set; }

    /// <summary>Whom most people put the blame on, if anybody.</summary>
    public Suspect? MostBlamed =>
        mClaims.Where(c => c.Blames && c.Whom is { IsPlaying: true }).GroupBy(c => c.Whom).MaxBy(g => g.Sum(c => c.Kind == ClaimKind.Did ? 2 : 1))?.Key;

    /// <summary>Who says that he did it.</summary>
    public Suspect? AccuserOf(Suspect who) => mClaims.Find(c => c.Kind == ClaimKind.Did && c.Whom == who)?.By;

    /// <summary>He has said nothing that matters, or nothing since somebody asked or blamed him.</summary>
    public bool IsAwaited(Suspect who) => mAwaited.Contains(who);

    /// <summary>Everybody wants to hear from him: he has called them, or somebody asked or blamed him.</summary>
    public bool IsAsked(Suspect who) => who == mMatch.Meeting.CalledBy || mClaims.Exists(c => c.Whom == who && (c.Blames || c.IsQuestion));

    public bool IsBlamed(Suspect who) => mClaims.Exists(c => c.Blames && c.Whom == who);

    public void Begin(Suspect? victim)
    {
        mClaims.Clear();
        mSaid.Clear();
        Victim = victim;
        mAwaited.Clear();
        mAwaited.UnionWith(mMatch.Living);
    }

    /// <summary>Whom the one who called has found: who names the killer at once has seen him there.</summary>
    public Suspect? FoundBy(Suspect caller) => caller == mMatch.Meeting.CalledBy ? Victim : null;

    public void Add(Claim claim)
    {
        mClaims.Add(claim);
        mAwaited.Remove(claim.By);
        if (claim.Whom is { } whom && (claim.Blames || claim.IsQuestion)) mAwaited.Add(whom);
    }

    /// <summary>He has had his say, though there was nothing new in it.</summary>
    public void Heard(Suspect who) => mAwaited.Remove(who);

    /// <summary>In which room somebody else says that he saw him.</summary>
    public Claim? SightingOf(Suspect who) => mClaims.FindLast(c => c.Blames && c.Whom == who && c.Room.Length > 0);

    /// <summary>Somebody else saw him there, too.</summary>
    public bool IsSeconded(Suspect who) => mClaims.Exists(c => c.Kind == ClaimKind.Seconds && c.Whom == who);

    /// <summary>The same has been said already. That somebody was not where he says is something new.</summary>
    public bool IsOld(Claim claim) => mClaims.Exists(
        c => c.Kind == claim.Kind && c.Whom == claim.Whom && (claim.Denied.Length == 0 || c.Denied.Length > 0)
            && (c.By == claim.By || claim.Kind == ClaimKind.Near || claim.IsQuestion));

    /// <summary>Says of what is at that place in which room it was; null between two rooms.</summary>
    public Claim? Locate(Suspect speaker, ClaimKind kind, Vector2 place) =>
        mRooms.Find(room => Array.Exists(room.Area, piece => piece.Contains(place))) is { Name: { } name, Area: var area }
            ? new Claim(speaker, kind) { Room = name, Where = area } : null;

    /// <summary>Something that nobody has said yet at this meeting; null when all has been said.</summary>
    public string? LineFor(Claim claim, Random chance)
    {
        string? line = mRules.Lines[claim.Kind.ToString()].SelectMany(mLines.Of).OrderBy(_ => chance.Next())
            .Where(line => claim.Room.Length == 0 || WordsOf(line).EndsWith(WordsOf(claim.Room), StringComparison.Ordinal))
            .Select(line => line.Replace("(A)", claim.Whom?.Name, StringComparison.Ordinal).Replace("(B)", claim.With?.Name, StringComparison.Ordinal))
            .FirstOrDefault(line => !mSaid.Contains(line) || claim.Kind is ClaimKind.Alibi or ClaimKind.Place or ClaimKind.OneWord);
        if (line is not null) mSaid.Add(line);
        return line;
    }

    /// <summary>
    /// Who names somebody blames him, unless his words say the contrary. A hero's name will do where only one looks like that.
    /// Who names nobody may tell where he was himself; who was not where he says that he was makes himself suspect.
    /// </summary>
    public Claim? Understand(Suspect speaker, string text)
    {
        string words = WordsOf(text);
        // Somebody may be called "!!!", but "..." does not mean him.
        if (string.IsNullOrWhiteSpace(words)) return null;
        // "It wasn't me" speaks for nobody else.
        foreach (string excuse in mRules.Excuses) words = words.Replace(WordsOf(excuse), " ", StringComparison.Ordinal);
        var rooms = RoomsIn(words);
        bool isOfHimself = rooms.Count > 0 && HasAny(mRules.Places), isLiar = HasAny(mRules.Lies);
        Suspect? named = mMatch.Living.Where(s => s != speaker).FirstOrDefault(s => Has(s.Name)) ?? Alone(s => s.Name.TrimEnd(sDigits)) ?? Alone(HeroOf);
        if (named is null && ((isLiar && !IsBlamed(speaker)) || (rooms.Count > 0 && !isOfHimself && HasAny(mRules.Means)))) named = MeantBy(speaker);
        if (named is null && isOfHimself) return new Claim(speaker, ClaimKind.Place) { Room = rooms[0].Name, Where = rooms[0].Area };
        // Whatever somebody says who was asked is his answer.
        if (named is null) return IsAsked(speaker) && !text.Contains('?') ? new Claim(speaker, ClaimKind.Alibi) : null;
        if (HasAny(mRules.Asks)) return new Claim(speaker, ClaimKind.AsksWhere, named);
        // That "was" convicts nobody.
        foreach (string own in mRules.Places) words = words.Replace(WordsOf(own), " ", StringComparison.Ordinal);
        bool isCleared = HasAny(mRules.Clears), isDenied = HasAny(mRules.Denies), isBeside = HasAny(mRules.Beside), isSeen = isBeside || HasAny(mRules.Sees);
        bool isSure = Array.Exists(mRules.Convicts, word => Has(word.Replace("(A)", named.Name, StringComparison.Ordinal)));
        Claim? alibi = mClaims.FindLast(c => c.Kind == ClaimKind.Place && c.By == named);
        if (rooms.Count == 0 && HasAny(mRules.There) && ((isDenied ? null : SightingOf(named)) ?? alibi) is { } told) rooms.Add((told.Room, told.Where));
        if (alibi is not null)
        {
            bool isOfAlibi = rooms.Exists(room => room.Name == alibi.Room);
            var other = rooms.Find(room => room.Name != alibi.Room);
            // "he was not in the cellar" alone speaks for him
            if (other.Area is not null && !isCleared && (isOfAlibi || !isDenied) && (isSeen || !isOfHimself))
                return new Claim(speaker, isSure ? ClaimKind.Did : ClaimKind.Odd, named) { Room = other.Name, Where = other.Area, Denied = alibi.Where };
            if (isLiar || (isOfAlibi && (isDenied || (isOfHimself && !isCleared && !isSeen))))
                return new Claim(speaker, ClaimKind.Odd, named) { Denied = alibi.Where };
            if (isOfAlibi && isSeen && !isSure) return new Claim(speaker, ClaimKind.Clean, named);
        }
        if (rooms.Count > 0 && text.TrimEnd().EndsWith('?')) return new Claim(speaker, ClaimKind.AsksWhere, named);
        if (isCleared || isDenied || isBeside) return new Claim(speaker, ClaimKind.Clean, named);
        Suspect? dead = mMatch.Suspects.FirstOrDefault(s => s.Body is not null && Has(s.Name)) ?? (isSure ? FoundBy(speaker) : null);
        var claim = new Claim(speaker, isSure ? ClaimKind.Did : dead is not null ? ClaimKind.Near : ClaimKind.Odd, named, dead);
        return rooms.Count > 0 && !(isOfHimself && isLiar) ? claim with { Room = rooms[0].Name, Where = rooms[0].Area } : claim;

        bool Has(string what) => words.Contains(WordsOf(what), StringComparison.Ordinal);
        bool HasAny(string[] some) => Array.Exists(some, Has);

        // "Jojo" will do for Jojo79
        Suspect? Alone(Func<Suspect, string> nameOf)
        {
            List<Suspect> alike = [.. mMatch.Living.Where(s => s != speaker && WordsOf(nameOf(s)).Length > kShortest && Has(nameOf(s)))];
            return alike.Count == 1 ? alike[0] : null;
        }
    }

    /// <summary>Whom he has just spoken of, or who has just told where he was.</summary>
    Suspect? MeantBy(Suspect speaker) =>
        mClaims.FindLast(c => c.By == speaker && c.Whom is not null)?.Whom
        ?? (mClaims.LastOrDefault() is { Kind: ClaimKind.Place } last && last.By != speaker ? last.By : null);

    /// <summary>The rooms that are named: a lower laundry hall is no laundry.</summary>
    List<(string Name, MapShape[] Area)> RoomsIn(string words)
    {
        List<(string, MapShape[])> found = [];
        foreach (var room in mRooms)
        {
            if (!words.Contains(WordsOf(room.Name), StringComparison.Ordinal)) continue;
            found.Add(room);
            words = words.Replace(WordsOf(room.Name), " ", StringComparison.Ordinal);
        }
        return found;
    }

    string HeroOf(Suspect who) => mHeroes[mMatch.Room.World.Heroes.BuildLooks(who.Seat.Account).BaseId];

    /// <summary>Names may have signs in them, which count as little there as anywhere else.</summary>
    static string WordsOf(string text)
    {
        string letters = new([.. text.ToLowerInvariant().Select(c => char.IsLetterOrDigit(c) ? c : ' ')]);
        return $" {string.Join(' ', letters.Split(' ', StringSplitOptions.RemoveEmptyEntries))} ";
    }
}
