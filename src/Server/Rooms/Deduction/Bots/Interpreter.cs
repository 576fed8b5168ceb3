using Maps;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Listens to the table, and makes claims of what players say: things that bots can compare with what they know.</summary>
sealed class Interpreter
{
    static readonly Dictionary<Query, ClaimKind> sQuestions = new()
    {
        [Query.Place] = ClaimKind.AsksWhere,
        [Query.Sight] = ClaimKind.AsksSight,
        [Query.View] = ClaimKind.AsksWhat,
        [Query.Body] = ClaimKind.AsksBody,
        [Query.Guilt] = ClaimKind.AsksGuilt,
        [Query.Reason] = ClaimKind.AsksWhy,
        [Query.Certainty] = ClaimKind.AsksCertainty,
        [Query.Vote] = ClaimKind.AsksVote,
        [Query.Waiver] = ClaimKind.AsksWaiver,
        [Query.Trust] = ClaimKind.AsksTrust,
        [Query.Side] = ClaimKind.AsksSide,
        [Query.Company] = ClaimKind.AsksCompany,
        [Query.Room] = ClaimKind.AsksRoom,
        [Query.Other] = ClaimKind.AsksOther,
    };

    readonly MysteryMatch mMatch;
    readonly Gossip mGossip;
    readonly Vocabulary mVocabulary;
    readonly Spelling mSpelling;
    readonly Glossary mGlossary;
    readonly Dictionary<Suspect, Sitter> mSitters;
    Conversation mTalk = null!;

    public Interpreter(MysteryMatch match, Gossip gossip, Func<Suspect, string> heroOf)
    {
        mMatch = match;
        mGossip = gossip;
        mVocabulary = match.Room.World.Content.Rules.Read<Vocabulary>();
        mSpelling = new Spelling(mVocabulary);
        mSitters = match.Suspects.ToDictionary(suspect => suspect, suspect => new Sitter(suspect.Name, heroOf(suspect)));
        mGlossary = new Glossary(mVocabulary, mSpelling, mSitters.Values, gossip.RoomNames);
    }

    public void Begin()
    {
        foreach (var (suspect, sitter) in mSitters) sitter.IsDead = !suspect.IsPlaying;
        mTalk = new Conversation(mVocabulary, mSpelling, mGlossary, Of(mMatch.Meeting.CalledBy), Of(mMatch.Meeting.Found));
    }

    Sitter? Of(Suspect? suspect) => suspect is null ? null : mSitters[suspect];
    Suspect Of(Sitter sitter) => mSitters.First(known => known.Value == sitter).Key;

    /// <param name="blames">Though it may sound like a question.</param>
    public List<Saying> Hear(Suspect speaker, string line, bool blames = false) => mTalk.Hear(mSitters[speaker], line, mMatch.Now, blames);

    /// <summary>"Haha ok" answers nothing.</summary>
    const int kFewestWords = 4;

    /// <summary>Who says nothing of weight may still have answered by it.</summary>
    public List<Claim> ClaimsOf(Suspect speaker, string line)
    {
        if (!line.Any(char.IsLetterOrDigit)) return [];
        List<Claim> claims = [.. Hear(speaker, line).SelectMany(saying => AllOf(speaker, saying))
            .Where(claim => claim.Whom is null or { IsPlaying: true })];
        // that he was elsewhere says more than that he was not there
        claims.RemoveAll(claim => claim.Denied.Length > 0 && !claim.TellsOtherRoom && claims.Exists(other => other.Whom == claim.Whom && other.TellsOtherRoom));
        // who says something besides is answered to that
        if (claims.Exists(claim => claim.Kind != ClaimKind.AsksOther)) claims.RemoveAll(claim => claim.Kind == ClaimKind.AsksOther);
        // "in the garden, then in the cellar": there he was at last
        Claim? last = claims.FindLast(claim => claim.Kind == ClaimKind.Place);
        claims.RemoveAll(claim => claim.Kind == ClaimKind.Place && claim != last);
        if (claims.Count > 0 || !mGossip.IsAsked(speaker) || line.Contains('?')) return claims;
        return [new Claim(speaker, ClaimKind.Alibi) { IsVague = line.Split(' ').Length < kFewestWords }];
    }

    /// <summary>What he says, and what he tells or asks besides.</summary>
    IEnumerable<Claim> AllOf(Suspect speaker, Saying saying) =>
        [.. FindsOf(speaker, saying), .. ClaimsOf(speaker, saying), .. saying.Kind == SayingKind.Asks ? [] : QuestionsOf(speaker, saying)];

    /// <summary>Where somebody lies, there the one who found him has been.</summary>
    IEnumerable<Claim> FindsOf(Suspect speaker, Saying saying) =>
        mGossip.FoundBy(speaker) is { } found && mGossip.RoomOf(saying.BodyIn) is var (room, area)
            ? [new Claim(speaker, ClaimKind.Found, null, found) { Room = room, Where = area, IsAlone = saying.IsAlone }] : [];

    IEnumerable<Claim> ClaimsOf(Suspect speaker, Saying saying)
    {
        if (saying.Kind == SayingKind.Asks) return QuestionsOf(speaker, saying);
        if (saying.Kind == SayingKind.Skip) return [new Claim(speaker, ClaimKind.Skips)];
        if (saying.Kind == SayingKind.Answers)
        {
            Suspect? with = saying.With.Select(Of).FirstOrDefault(suspect => suspect.IsPlaying);
            var own = new Claim(speaker, ClaimKind.Alibi, null, with) { IsAlone = saying.IsAlone };
            if (mGossip.RoomOf(saying.Rooms) is not var (name, area)) return [own];
            own = own with { Kind = ClaimKind.Place, Room = name, Where = area };
            // "I stood beside you in the kitchen" to who says that he was elsewhere
            if (with is null || mGossip.AlibiOf(with) is not { } alibi || alibi.Room == name) return [own];
            return [own with { With = null }, new Claim(speaker, ClaimKind.Odd, with) { Room = name, Where = area, Denied = alibi.Where }];
        }
        return saying.Whom.Select(Of).Select(whom => whom == speaker ? new Claim(speaker, ClaimKind.Alibi) : ClaimOf(speaker, saying, whom)).OfType<Claim>();
    }

    Claim? ClaimOf(Suspect speaker, Saying saying, Suspect whom)
    {
        MapShape[] alibi = mGossip.AlibiOf(whom)?.Where ?? [];
        bool isSure = saying.Kind == SayingKind.Accuses;
        // who has not said that he was there is cleared by it
        if (saying.Kind == SayingKind.Contradicts) return new Claim(speaker, alibi.Length > 0 ? ClaimKind.Odd : ClaimKind.Clean, whom) { Denied = alibi };
        var room = mGossip.RoomOf(saying.Rooms);
        // who is cleared may have been there at another time
        if (saying.Kind != SayingKind.Defends && room is { } other && alibi.Length > 0 && other.Area != alibi)
            return new Claim(speaker, isSure ? ClaimKind.Did : ClaimKind.Odd, whom) { Room = other.Name, Where = other.Area, Denied = alibi };
        if (saying.Kind == SayingKind.Doubts) return Doubt(speaker, whom, alibi);
        Suspect? dead = saying.With.Select(Of).FirstOrDefault(suspect => suspect.Body is not null) ?? (isSure ? mGossip.FoundBy(speaker) : null);
        ClaimKind? kind = saying.Kind switch
        {
            SayingKind.Accuses => ClaimKind.Did,
            SayingKind.Suspects or SayingKind.Vote => dead is null ? ClaimKind.Odd : ClaimKind.Near,
            SayingKind.Defends => ClaimKind.Clean,
            SayingKind.Saw when room is not null => alibi.Length > 0 ? ClaimKind.Clean : ClaimKind.Seen,
            _ => null,
        };
        if (kind is null) return null;
        bool wasWithHim = kind == ClaimKind.Clean && saying.With.Select(Of).Contains(speaker);
        var claim = new Claim(speaker, kind.Value, whom, wasWithHim ? speaker : dead);
        if (room is not { } there) return claim;
        return kind == ClaimKind.Clean && !wasWithHim ? claim with { Room = there.Name } : claim with { Room = there.Name, Where = there.Area };
    }

    /// <summary>Whom he asks, and after whom.</summary>
    IEnumerable<Claim> QuestionsOf(Suspect speaker, Saying saying)
    {
        if (!sQuestions.TryGetValue(saying.Query, out ClaimKind kind)) return [];
        Suspect? asked = saying.Asked is { } sitter ? Of(sitter) : null;
        List<Suspect> about = [.. saying.Whom.Concat(saying.With).Select(Of).Where(whom => whom != asked && whom != speaker)];
        // nobody has to be trusted any more who is dead
        if (kind == ClaimKind.AsksTrust) about.RemoveAll(whom => !whom.IsPlaying);
        if (saying.IsOfBody && about.Count == 0 && mMatch.Meeting.Found is { } found) about.Add(found);
        var question = new Claim(speaker, kind, asked, about.FirstOrDefault()) { Where = [], IsOffer = saying.IsOffer };
        if (mGossip.RoomOf(saying.Rooms) is var (name, area)) question = question with { Room = name, Where = area };
        // "where was Ida?" is for her, if she can still answer
        if (kind == ClaimKind.AsksWhere && about.Count > 0)
            return about.Select(whom => whom.IsPlaying ? question with { Whom = whom, With = null } : question with { With = whom });
        // "why Ida?" is for who has blamed her
        if (kind == ClaimKind.AsksWhy && about.Count > 0) asked ??= mGossip.AccusersOf(about[0]).FirstOrDefault(by => by != speaker);
        if (kind == ClaimKind.AsksWaiver) asked ??= mGossip.LastSceptic(speaker);
        // who found him knows where he lay
        if (kind == ClaimKind.AsksBody && mMatch.Meeting.CalledBy != speaker) asked ??= mMatch.Meeting.CalledBy;
        // only who is spoken to has to say something to it
        return kind == ClaimKind.AsksOther && asked is null ? [] : [question with { Whom = asked }];
    }

    /// <summary>Of where he was himself, or of what he says of others: then it speaks for them.</summary>
    Claim? Doubt(Suspect speaker, Suspect liar, MapShape[] alibi)
    {
        if (alibi.Length > 0) return new Claim(speaker, ClaimKind.Odd, liar) { Denied = alibi };
        return mGossip.BlamedBy(liar) is not { } blamed ? new Claim(speaker, ClaimKind.Odd, liar)
            : blamed == speaker ? new Claim(speaker, ClaimKind.Alibi) : new Claim(speaker, ClaimKind.Clean, blamed);
    }
}
