using Maps;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Listens to the table, and makes claims of what players say: things that bots can compare with what they know.</summary>
sealed class Interpreter
{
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

    public List<Saying> Hear(Suspect speaker, string line) => mTalk.Hear(mSitters[speaker], line, mMatch.Now);

    /// <summary>Who says nothing of weight may still have answered by it.</summary>
    public List<Claim> ClaimsOf(Suspect speaker, string line)
    {
        if (!line.Any(char.IsLetterOrDigit)) return [];
        List<Claim> claims = [.. Hear(speaker, line).SelectMany(saying => ClaimsOf(speaker, saying)).Where(claim => claim.Whom is null or { IsPlaying: true })];
        // that he was elsewhere says more than that he was not there
        claims.RemoveAll(claim => claim.Denied.Length > 0 && !claim.TellsOtherRoom && claims.Exists(other => other.Whom == claim.Whom && other.TellsOtherRoom));
        // "in the garden, then in the cellar": there he was at last
        Claim? last = claims.FindLast(claim => claim.Kind == ClaimKind.Place);
        claims.RemoveAll(claim => claim.Kind == ClaimKind.Place && claim != last);
        return claims.Count == 0 && mGossip.IsAsked(speaker) && !line.Contains('?') ? [new Claim(speaker, ClaimKind.Alibi)] : claims;
    }

    IEnumerable<Claim> ClaimsOf(Suspect speaker, Saying saying)
    {
        if (saying.Kind == SayingKind.Answers)
            return [mGossip.RoomOf(saying.Rooms) is var (name, area) ? new Claim(speaker, ClaimKind.Place) { Room = name, Where = area }
                : new Claim(speaker, ClaimKind.Alibi)];
        Sitter[] about = saying.Asked is { } asked ? [asked] : saying.Whom;
        return about.Select(Of).Select(whom => whom == speaker ? new Claim(speaker, ClaimKind.Alibi) : ClaimOf(speaker, saying, whom)).OfType<Claim>();
    }

    Claim? ClaimOf(Suspect speaker, Saying saying, Suspect whom)
    {
        MapShape[] alibi = mGossip.AlibiOf(whom)?.Where ?? [];
        bool isSure = saying.Kind == SayingKind.Accuses;
        if (saying.Kind == SayingKind.Asks) return new Claim(speaker, saying.WantsView ? ClaimKind.AsksWhat : ClaimKind.AsksWhere, whom);
        // who has not said that he was there is cleared by it
        if (saying.Kind == SayingKind.Contradicts) return new Claim(speaker, alibi.Length > 0 ? ClaimKind.Odd : ClaimKind.Clean, whom) { Denied = alibi };
        var room = mGossip.RoomOf(saying.Rooms);
        if (room is { } other && alibi.Length > 0 && other.Area != alibi)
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
        var claim = new Claim(speaker, kind.Value, whom, dead);
        return room is { } there && kind != ClaimKind.Clean ? claim with { Room = there.Name, Where = there.Area } : claim;
    }

    /// <summary>Of where he was himself, or of what he says of others: then it speaks for them.</summary>
    Claim? Doubt(Suspect speaker, Suspect liar, MapShape[] alibi)
    {
        if (alibi.Length > 0) return new Claim(speaker, ClaimKind.Odd, liar) { Denied = alibi };
        return mGossip.BlamedBy(liar) is not { } blamed ? new Claim(speaker, ClaimKind.Odd, liar)
            : blamed == speaker ? new Claim(speaker, ClaimKind.Alibi) : new Claim(speaker, ClaimKind.Clean, blamed);
    }
}
