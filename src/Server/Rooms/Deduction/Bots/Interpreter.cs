using Maps;
using Server.Rooms.Deduction.Bots.Reading;

namespace Server.Rooms.Deduction.Bots;

/// <summary>Turns the chat of a meeting into claims, which bots can compare with what they know.</summary>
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
    readonly Glossary mGlossary;
    readonly Dictionary<Suspect, TablePlayer> mPlayers;
    Conversation mConversation = null!;

    public Interpreter(MysteryMatch match, Gossip gossip, Func<Suspect, string> heroOf)
    {
        mMatch = match;
        mGossip = gossip;
        mVocabulary = match.Room.World.Content.Rules.Read<Vocabulary>();
        mPlayers = match.Suspects.ToDictionary(suspect => suspect, suspect => new TablePlayer(suspect.Name, heroOf(suspect)));
        mGlossary = new Glossary(mVocabulary, mPlayers.Values, gossip.RoomNames);
    }

    public void Begin()
    {
        foreach (var (suspect, player) in mPlayers) player.IsDead = !suspect.IsPlaying;
        mConversation = new Conversation(mVocabulary, mGlossary, PlayerOf(mMatch.Meeting.CalledBy), PlayerOf(mMatch.Meeting.Found));
    }

    TablePlayer? PlayerOf(Suspect? suspect) => suspect is null ? null : mPlayers[suspect];
    Suspect SuspectOf(TablePlayer player) => mPlayers.First(known => known.Value == player).Key;

    /// <summary>Interprets a message, and remembers it for those that follow.</summary>
    /// <param name="blames">True if the message blames somebody, even if it sounds like a question.</param>
    public List<Saying> Hear(Suspect speaker, string line, bool blames = false) => mConversation.Hear(mPlayers[speaker], line, mMatch.Now, blames);

    /// <summary>Least number of words with which a message counts as a real answer although it claims nothing. "Haha ok" is too short.</summary>
    const int kMinAnswerWords = 4;

    /// <summary>
    /// Interprets a message, and returns the claims in it. A message without a claim counts as a denial if the player was asked or blamed, or has
    /// called the meeting. A question never does.
    /// </summary>
    public List<Claim> ClaimsOf(Suspect speaker, string line)
    {
        if (!line.Any(char.IsLetterOrDigit)) return [];
        List<Claim> claims = [.. Hear(speaker, line).SelectMany(saying => AllOf(speaker, saying))];
        // What is said about dead players doesn't matter any more.
        claims.RemoveAll(claim => claim.Whom is { IsPlaying: false });
        // "Ida was in the cellar" already implies that she wasn't where she says, so the mere denial is left out.
        List<Claim> ofOtherRooms = claims.FindAll(claim => claim.TellsOtherRoom);
        claims.RemoveAll(claim => IsMereDenial(claim) && ofOtherRooms.Exists(other => other.Whom == claim.Whom));
        // A question that bots don't understand matters only if the message says nothing else.
        if (claims.Exists(claim => claim.Kind != ClaimKind.AsksOther)) claims.RemoveAll(claim => claim.Kind == ClaimKind.AsksOther);
        // In "in the garden, then in the cellar", the last room counts.
        Claim? last = claims.FindLast(claim => claim.Kind == ClaimKind.Place);
        claims.RemoveAll(claim => claim.Kind == ClaimKind.Place && claim != last);
        // "haha I was just running around", said by somebody who was asked or blamed
        bool isDenial = claims.Count == 0 && mGossip.IsAsked(speaker) && !line.Contains('?');
        if (!isDenial) return claims;
        return [new Claim(speaker, ClaimKind.Alibi) { IsVague = line.Split(' ').Length < kMinAnswerWords }];

        static bool IsMereDenial(Claim claim) => claim.Denied.Length > 0 && !claim.TellsOtherRoom;
    }

    /// <summary>All claims in a saying: where the body lay, the main claim, and a question besides.</summary>
    IEnumerable<Claim> AllOf(Suspect speaker, Saying saying)
    {
        // If the saying itself is a question, that is already the main claim.
        IEnumerable<Claim> furtherQuestions = saying.Kind == SayingKind.Asks ? [] : QuestionsOf(speaker, saying);
        return [.. FindsOf(speaker, saying), .. MainClaimsOf(speaker, saying), .. furtherQuestions];
    }

    /// <summary>The claim that tells where the body lay, if the speaker has reported that body and now names the room; otherwise nothing.</summary>
    IEnumerable<Claim> FindsOf(Suspect speaker, Saying saying)
    {
        if (mGossip.FoundBy(speaker) is not { } found || mGossip.FirstRoom(saying.BodyIn) is not { } room) return [];
        return [new Claim(speaker, ClaimKind.Found, With: found) { Room = room.Name, Where = room.Area, IsAlone = saying.IsAlone }];
    }

    IEnumerable<Claim> MainClaimsOf(Suspect speaker, Saying saying)
    {
        if (saying.Kind == SayingKind.Asks) return QuestionsOf(speaker, saying);
        if (saying.Kind == SayingKind.Skip) return [new Claim(speaker, ClaimKind.Skips)];
        if (saying.Kind == SayingKind.Answers) return PlaceOf(speaker, saying);
        return saying.Whom.Select(SuspectOf).Select(ClaimAbout).OfType<Claim>();

        // Whatever else players say about themselves counts as "it wasn't me".
        Claim? ClaimAbout(Suspect whom) => whom == speaker ? new Claim(speaker, ClaimKind.Alibi) : ClaimOf(speaker, saying, whom);
    }

    /// <summary>Where the speaker was, and with whom. Adds a claim against a companion who says that they were elsewhere.</summary>
    Claim[] PlaceOf(Suspect speaker, Saying saying)
    {
        Suspect? companion = saying.With.Select(SuspectOf).FirstOrDefault(suspect => suspect.IsPlaying);
        if (mGossip.FirstRoom(saying.Rooms) is not { } room) return [new Claim(speaker, ClaimKind.Alibi, With: companion) { IsAlone = saying.IsAlone }];

        var place = new Claim(speaker, ClaimKind.Place, With: companion) { IsAlone = saying.IsAlone, Room = room.Name, Where = room.Area };
        Claim? companionsAlibi = companion is null ? null : mGossip.AlibiOf(companion);
        if (companionsAlibi is null || companionsAlibi.Room == room.Name) return [place];

        // "I stood beside you in the kitchen", said to a player who claims to have been elsewhere. That player is blamed, and doesn't count as company.
        var blame = new Claim(speaker, ClaimKind.Odd, companion) { Room = room.Name, Where = room.Area, Denied = companionsAlibi.Where };
        return [place with { With = null }, blame];
    }

    /// <summary>What a saying claims about another player; null if nothing follows from the saying.</summary>
    Claim? ClaimOf(Suspect speaker, Saying saying, Suspect whom)
    {
        // Where the player says that they were.
        MapShape[] alibi = mGossip.AlibiOf(whom)?.Where ?? [];
        bool hasAlibi = alibi.Length > 0;
        // "Ida wasn't there" clears her. But if she has said where she was, the speaker means that she lies.
        if (saying.Kind == SayingKind.Contradicts) return new Claim(speaker, hasAlibi ? ClaimKind.Odd : ClaimKind.Clean, whom) { Denied = alibi };

        var room = mGossip.FirstRoom(saying.Rooms);
        // "Ida was in the cellar", although she says that she was in the garden. If she is defended, she may have been in both rooms.
        bool mayBeInBoth = saying.Kind == SayingKind.Defends;
        // Areas can be compared by reference, since each room has only one.
        if (room is { } other && hasAlibi && other.Area != alibi && !mayBeInBoth)
        {
            ClaimKind blame = saying.Kind == SayingKind.Accuses ? ClaimKind.Did : ClaimKind.Odd;
            return new Claim(speaker, blame, whom) { Room = other.Name, Where = other.Area, Denied = alibi };
        }

        // "Ida was near Otto", if he is dead.
        Suspect? dead = saying.With.Select(SuspectOf).FirstOrDefault(suspect => suspect.Body is not null);
        return saying.Kind switch
        {
            // "Ida lies"
            SayingKind.Doubts => Doubt(speaker, whom, alibi),
            SayingKind.Defends => MakeInnocenceClaim(speaker, saying, whom, dead, room),
            // Ida was seen where she says that she was: any other room has led to a claim above.
            SayingKind.Saw when room is not null && hasAlibi => MakeInnocenceClaim(speaker, saying, whom, dead, room),
            SayingKind.Saw when room is not null => MakeClaim(ClaimKind.Seen, dead),
            // "It was Ida", said by the player who has found Otto.
            SayingKind.Accuses => MakeClaim(ClaimKind.Did, dead ?? mGossip.FoundBy(speaker)),
            SayingKind.Suspects or SayingKind.Vote => MakeClaim(dead is null ? ClaimKind.Odd : ClaimKind.Near, dead),
            _ => null,
        };

        Claim MakeClaim(ClaimKind kind, Suspect? victim)
        {
            var claim = new Claim(speaker, kind, whom, victim);
            // Without a room, the claim keeps its default area: the place beside the victim, if there is one.
            return room is { } there ? claim with { Room = there.Name, Where = there.Area } : claim;
        }
    }

    /// <summary>The claim that a player is innocent: "Ida was with me in the kitchen", "Ida wasn't near Otto".</summary>
    Claim MakeInnocenceClaim(Suspect speaker, Saying saying, Suspect whom, Suspect? dead, (string Name, MapShape[] Area)? room)
    {
        string roomName = room?.Name ?? "";
        bool wasWithSpeaker = saying.With.Select(SuspectOf).Contains(speaker);
        if (wasWithSpeaker) return new Claim(speaker, ClaimKind.Clean, whom, With: speaker) { Room = roomName, Where = room?.Area ?? [] };
        // If they weren't together, the claim doesn't tell where the speaker was.
        return new Claim(speaker, ClaimKind.Clean, whom, With: dead) { Room = roomName, Where = [] };
    }

    /// <summary>The questions in a saying, each with the player who is asked and the one whom it is about.</summary>
    IEnumerable<Claim> QuestionsOf(Suspect speaker, Saying saying)
    {
        if (!sQuestions.TryGetValue(saying.Query, out ClaimKind kind)) return [];
        Suspect? addressed = saying.Asked is { } player ? SuspectOf(player) : null;
        List<Suspect> about = [.. saying.Whom.Concat(saying.With).Select(SuspectOf).Where(whom => whom != addressed && whom != speaker)];
        // Whether a dead player can be trusted doesn't matter any more.
        if (kind == ClaimKind.AsksTrust) about.RemoveAll(whom => !whom.IsPlaying);
        // "who was near the body?"
        if (saying.IsOfBody && about.Count == 0 && mMatch.Meeting.Found is { } found) about.Add(found);
        if (kind == ClaimKind.AsksWhere && about.Count > 0) return about.Select(WhereWas);
        Suspect? asked = addressed ?? WhoKnows(kind, speaker, about);
        // A question that bots don't understand needs an answer only if it is addressed to somebody.
        if (kind == ClaimKind.AsksOther && asked is null) return [];
        return [Question(asked, about.FirstOrDefault())];

        // "Where was Ida?" is a question to her, if she is still alive.
        Claim WhereWas(Suspect whom) => whom.IsPlaying ? Question(whom, subject: null) : Question(addressed, subject: whom);

        Claim Question(Suspect? to, Suspect? subject)
        {
            // Without a room, the question has no area. By default, that would be the place of the subject's body.
            var question = new Claim(speaker, kind, Whom: to, With: subject) { Where = [], IsOffer = saying.IsOffer };
            return mGossip.FirstRoom(saying.Rooms) is { } room ? question with { Room = room.Name, Where = room.Area } : question;
        }
    }

    /// <summary>The player who can answer a question that is addressed to nobody; null if it is for everybody.</summary>
    /// <param name="about">Players whom the question is about.</param>
    Suspect? WhoKnows(ClaimKind question, Suspect speaker, List<Suspect> about) => question switch
    {
        // "Why Ida?" is a question to the one who has blamed her.
        ClaimKind.AsksWhy when about.Count > 0 => mGossip.AccusersOf(about[0]).FirstOrDefault(by => by != speaker),
        // "Why skip?" is a question to the player who was the last to say that they will skip the vote.
        ClaimKind.AsksWaiver => mGossip.LastSceptic(speaker),
        // The player who reported the body knows where it lay.
        ClaimKind.AsksBody when mMatch.Meeting.CalledBy != speaker => mMatch.Meeting.CalledBy,
        _ => null,
    };

    /// <summary>
    /// What the speaker claims by calling another player a liar. If the liar has said where they were, the speaker denies it. Otherwise, the speaker clears
    /// the player whom the liar blames. If the liar blames nobody either, the speaker only suspects the liar.
    /// </summary>
    Claim Doubt(Suspect speaker, Suspect liar, MapShape[] alibi)
    {
        if (alibi.Length > 0) return new Claim(speaker, ClaimKind.Odd, liar) { Denied = alibi };
        if (mGossip.BlamedBy(liar) is not { } blamed) return new Claim(speaker, ClaimKind.Odd, liar);
        return blamed == speaker ? new Claim(speaker, ClaimKind.Alibi) : new Claim(speaker, ClaimKind.Clean, blamed);
    }
}
