using static Server.Rooms.Deduction.Bots.Reading.Sense;

namespace Server.Rooms.Deduction.Bots.Reading;

/// <summary>Interprets statements about who was where, and with whom.</summary>
static class Whereabouts
{
    static readonly Saying[] sNothing = [];

    /// <summary>A clause with a room and one of these words usually tells that somebody was there.</summary>
    static readonly Sense[] sStays = [At, Moves, Work, With, Near, Together, Alone, There, Saw, Found, Dead, Kill, Fled];

    /// <summary>
    /// The kinds of statements, in the order in which they are tried. Each returns null if it doesn't fit the clause, and an empty array if the clause claims
    /// nothing.
    /// </summary>
    public static Func<ResolvedClause, Saying[]?>[] Readings { get; } =
        [WeMet, Missed, WithMe, NotThere, DidToo, LastSeen, SeenByThem, Seen, NotMe, Body, Somebody, Mine];

    /// <summary>Where the speaker was with the player whom they address.</summary>
    static Saying[]? WeMet(ResolvedClause s)
    {
        if (!s.Has(We) || s.Others.Length > 0 || s.Talk.SpokenTo is not { IsDead: false } friend) return null;
        // "Ida, we met in the cellar"
        bool haveMet = s.Has(Saw, Together);
        // "Ida, we were in the garden", unless she has asked where the speaker was. Then "we" doesn't include her.
        bool wereInRoom = s.Rooms.Count > 0 && !s.Talk.WhoAskForPlace.Contains(friend);
        if (!haveMet && !wereInRoom) return null;
        // "Ida, we weren't in the garden"
        if (s.Denies(Saw, Together, Place, WorkPlace)) return null;
        return s.SayOfMe(SayingKind.Answers, s.Rooms, with: [friend]);
    }

    /// <summary>A suspicion, because nobody has seen the player: "nobody saw Ida".</summary>
    static Saying[]? Missed(ResolvedClause s)
    {
        bool wasSeenByNobody = s.Has(Saw) && s.Clause.Sources is [{ Sense: Nobody }];
        if (!wasSeenByNobody || s.Others.Length == 0) return null;
        // "nobody saw Ida in the kitchen"
        if (s.Rooms.Count > 0 || s.Affected.Length > 0) return null;
        return s.Say(SayingKind.Suspects, s.Others);
    }

    /// <summary>A statement that another player was with the speaker, or wasn't: "Ida was with me", "Ida wasn't with us".</summary>
    static Saying[]? WithMe(ResolvedClause s)
    {
        if (s.Others.Length == 0 || !s.IsWithMe) return null;
        // "You were with me in the cellar" contradicts somebody who has named another room. Seen finds this contradiction.
        if (s.Has(You) && IsElsewhere(s)) return Seen(s);
        // "Ida wasn't with us"
        if (s.Has(Not)) return s.Say(SayingKind.Contradicts, s.Others, s.Rooms, with: [s.Talk.Speaker]);
        // "Ida and I were together in the garden" tells above all where the speaker was.
        if (s.IsMe && s.Rooms.Count > 0) return null;
        // "Ida and I were together"
        if (s.Has(Together)) return s.Say(SayingKind.Defends, [.. s.Others, s.Talk.Speaker], s.Rooms);
        // "Ida was with me"
        return s.Say(SayingKind.Defends, s.Others, s.Rooms, s.Company.Except(s.Others));
    }

    /// <summary>Where another player was not: "Ida wasn't in the garden", "no sign of Ida".</summary>
    static Saying[]? NotThere(ResolvedClause s)
    {
        if (s.Others.Length == 0) return null;
        // "Ida was in the kitchen not in the garden"
        if (s.Clause.WrongRooms.Count > 0)
        {
            Saying[] denial = s.Say(SayingKind.Contradicts, s.Others, s.Clause.WrongRooms);
            return s.Rooms.Count > 0 ? [.. denial, .. s.Say(SayingKind.Saw, s.Others, s.Rooms)] : denial;
        }
        string[] claimedRooms = s.Talk.ToldBy(s.Others[0]);
        // "no sign of Ida"
        if (s.Has(Absent)) return s.Say(SayingKind.Contradicts, s.Others, s.Rooms.Count > 0 ? s.Rooms : claimedRooms);
        if (!s.Has(Not)) return null;
        // "Ida wasn't in the garden" contradicts her alibi. "Ida couldn't have, she was in the garden" defends her.
        if (s.Rooms.Count > 0) return s.Say(IsDeniedThere(s.Clause) ? SayingKind.Contradicts : SayingKind.Defends, s.Others, s.Rooms);
        // "Ida didn't finish her chores"
        if (s.Has(Work)) return s.Say(SayingKind.Suspects, s.Others);
        // "she wasn't there"
        if (s.Has(There)) return s.Say(SayingKind.Contradicts, s.Others, claimedRooms);
        // "I didn't see Ida" and "no, she wasn't" contradict her only if she has named a room.
        bool deniesClaim = s.Has(Saw) || s.Clause.Words[^1].Sense == Not;
        return deniesClaim && claimedRooms.Length > 0 ? s.Say(SayingKind.Contradicts, s.Others, claimedRooms) : sNothing;
    }

    /// <summary>Whether the "not" in the clause belongs to the room: "she wasn't in the garden", but not "she couldn't have, she was in the garden".</summary>
    static bool IsDeniedThere(MessageClause clause)
    {
        IEnumerable<Word> fromNotToRoom = clause.Words.SkipWhile(word => word.Sense != Not).TakeWhile(word => word.Sense is not (Place or WorkPlace));
        // With "she", a new statement begins, which isn't denied.
        bool isNewStatement = fromNotToRoom.Any(word => word.Text is "he" or "she" or "they");
        return !isNewStatement;
    }

    /// <summary>An accusation with a mere "did": "Ida didn't do it, Otto did".</summary>
    static Saying[]? DidToo(ResolvedClause s)
    {
        // After "who was it?", or after "Ida didn't do it" in the same message, "did" means the crime.
        bool isAboutCrime = s.Talk.IsAskedForName || s.Talk.Said.Exists(saying => saying.Kind == SayingKind.Defends);
        if (!isAboutCrime || s.Clause.Words[^1].Text != "did") return null;
        return s.Others.Length > 0 ? s.Say(SayingKind.Accuses, s.Others) : null;
    }

    /// <summary>A suspicion, because the player was last seen with the victim, or was the only one there. A mere "maybe Ida" counts, too.</summary>
    static Saying[]? LastSeen(ResolvedClause s)
    {
        if (s.Others.Length == 0)
        {
            // "I saw Ida with you", if Ida is dead
            bool hasSeenVictim = s.Has(Saw) && s.Victims.Length > 0;
            bool isWithAnother = s.Company is [{ IsDead: false } companion] && companion != s.Talk.Speaker;
            return hasSeenVictim && isWithAnother ? s.Say(SayingKind.Suspects, s.Company, s.Rooms, s.Victims) : null;
        }
        // "could be Ida, could be anyone"
        if (s.Has(Maybe) && s.Has(Anyone, Everyone)) return sNothing;
        // "maybe Ida"
        bool isMereName = !s.IsMe && !s.Has(Plain) && s.Rooms.Count == 0 && s.Company.Length == 0;
        if (s.Has(Maybe) && isMereName) return s.Say(SayingKind.Suspects, s.Others);
        // "Ida, I only just came in" tells nothing about her.
        bool isOnlyMe = s.Clause.HasPair(word => word.Text is "i" or "we", word => word.Sense == Only);
        // "only Ida was there"
        if (s.Has(Only) && !s.Has(Saw) && !isOnlyMe) return s.Say(SayingKind.Suspects, s.Others, s.Rooms, s.Victims);
        // "Ida and Otto went to the kitchen", if Otto is dead
        if (s.Victims.Length > 0 && s.Has(Moves)) return s.Say(SayingKind.Suspects, s.Others, s.Rooms, s.Victims);
        // "Ida was with Otto", if Otto is dead
        return s.Company.Any(who => who.IsDead) ? s.Say(SayingKind.Suspects, s.Others, s.Rooms, s.Company.Except(s.Others)) : null;
    }

    /// <summary>Where the speaker and another player met: "Ida saw me in the garden".</summary>
    static Saying[]? SeenByThem(ResolvedClause s)
    {
        TablePlayer[] witnesses = s.Sources;
        bool isAboutMe = s.Has(Saw) && s.Clause.Subjects.Exists(word => word.IsObject && word.Sense == I);
        if (!isAboutMe || witnesses.Length == 0) return null;
        // "Ida saw me" names her as a witness, "Ida said hello to me in the garden" tells where she was.
        bool namesWitness = s.Clause.Words.Any(word => word.Text is "saw" or "see" or "seen" or "watched");
        return namesWitness ? s.SayOfMe(SayingKind.Answers, s.Rooms, witnesses) : s.Say(SayingKind.Saw, witnesses, s.Rooms);
    }

    /// <summary>Where another player was: "Ida was in the garden".</summary>
    static Saying[]? Seen(ResolvedClause s)
    {
        if (s.Others.Length == 0 || s.IsMe || s.Has(Would)) return null;
        TablePlayer[] company = s.Has(Near) ? [.. s.Company, .. s.Bystanders] : s.Company;
        bool tellsPlace = s.Rooms.Count > 0 || company.Length > 0 || s.Has(Saw, There, Work);
        if (!tellsPlace) return null;
        Saying[] seen = s.Say(SayingKind.Saw, s.Others, s.Rooms, company);
        // "I thought Ida was in the garden", "you were in the garden", if that player has named another room
        bool isObjection = s.Has(Thought, You) && IsElsewhere(s);
        return isObjection ? [.. s.Say(SayingKind.Contradicts, s.Others, s.Talk.ToldBy(s.Others[0])), .. seen] : seen;
    }

    /// <summary>Whether the clause puts a player into another room than they have named.</summary>
    static bool IsElsewhere(ResolvedClause s)
    {
        string[] told = s.Talk.ToldBy(s.Others[0]);
        return told.Length > 0 && s.Rooms.Count > 0 && !told.Intersect(s.Rooms).Any();
    }

    /// <summary>The speaker's denial of having been in a room: "I wasn't in the cellar", "no I wasn't".</summary>
    static Saying[]? NotMe(ResolvedClause s)
    {
        if (!s.IsMe || !s.Has(Not)) return null;
        // Rooms where the speaker was, according to what another player has just said.
        string[] alleged = s.Talk.Last is { } last && last.Whom.Contains(s.Talk.Speaker) ? last.Rooms : [];
        // "I wasn't in the cellar" matters only as a reply to "you were in the cellar".
        if (s.Rooms.Count > 0) return alleged.Intersect(s.Rooms).Any() ? s.SayOfMe(SayingKind.Contradicts, s.Rooms) : sNothing;
        // "no I wasn't"
        return alleged.Length > 0 && Questions.IsReply(s.Clause) ? s.SayOfMe(SayingKind.Contradicts, alleged) : null;
    }

    /// <summary>Where the body lay: "he was lying in the garden".</summary>
    static Saying[]? Body(ResolvedClause s)
    {
        // "I only found him"
        if (s.Has(Found) && s.IsMe && s.Rooms.Count == 0) return s.SayOfMe(SayingKind.Defends);
        if (!s.Has(Dead, Found) && s.Victims.Length == 0) return null;
        // "Otto is dead"
        bool tellsWhoIsDead = s.Has(Dead) && s.Affected.Length > 0;
        return tellsWhoIsDead || s.Rooms.Count > 0 ? s.Say(SayingKind.Saw, whom: [], s.Rooms, s.Affected) : sNothing;
    }

    /// <summary>Reads statements that name no player: "I saw nobody", "somebody was in the kitchen", "the kitchen was empty".</summary>
    static Saying[]? Somebody(ResolvedClause s)
    {
        if (s.Has(Saw) && s.Has(Not, Nobody))
        {
            // "I was in the garden saw nobody" tells above all where the speaker was.
            bool tellsOwnPlace = s.IsMe && (s.Rooms.Count > 0 || s.Company.Length > 0);
            return tellsOwnPlace ? null : s.Say(SayingKind.Saw, whom: []);
        }
        // "somebody is always in the kitchen"
        if (s.Has(Someone) && IsRemarkOnRoom(s.Clause)) return sNothing;
        // "somebody was in the kitchen"
        bool isAboutOthers = s.Has(Someone, Everyone, Nobody);
        // "I heard a vent near the kitchen", "it was in the kitchen", where "it was" has the sense Points
        bool isAboutEvent = s.Has(Saw, Points) && s.Company.Length == 0;
        if (s.IsMe || (!isAboutOthers && !isAboutEvent)) return null;
        // "The kitchen was empty" contradicts a player who says that they were there. So does "it was empty" about the room that is being discussed.
        bool wasEmpty = s.Has(Nobody) && s.Has(Place, There, Points);
        if (wasEmpty && s.Talk.Partner is { } partner)
        {
            bool saysTheyWereThere = s.Talk.ToldBy(partner).Intersect(s.Talk.Rooms).Any();
            if (saysTheyWereThere) return s.Say(SayingKind.Contradicts, [partner], s.Talk.Rooms);
        }
        return s.Rooms.Count > 0 ? s.Say(SayingKind.Saw, whom: [], s.Rooms) : sNothing;
    }

    /// <summary>Whether the clause is about a thing, not about where somebody was: "the garden is so pretty", "my glasses are in the kitchen".</summary>
    static bool IsAboutThing(MessageClause clause)
    {
        // "this kitchen is ugly", "what a kitchen"
        if (clause.Words is [{ Text: "this" }, { Sense: Place }, ..] or [{ Text: "what a" }, ..]) return true;
        // The thing, and at least two words that tell something of it: "garden is pretty".
        bool isSubject = clause.Words is [{ Sense: Place or WorkPlace or Work or Plain or SmallTalk }, _, _, ..];
        // "garden looks pretty", where "looks" has the sense Maybe
        bool isDescribed = clause.Has(Is, Maybe);
        return isSubject && isDescribed && !clause.Words.Any(word => word.IsPerson);
    }

    /// <summary>Whether the clause names a room, but not to tell where somebody was: "I hate the cellar", "I always get lost in the library".</summary>
    static bool IsRemarkOnRoom(MessageClause clause)
    {
        if (clause.Words.Any(word => word.Text is "always" or "often" or "usually" or "lost")) return true;
        bool tellsOfStay = clause.Has(sStays) || clause.Words.Any(word => word.Text is "was" or "were" or "am" or "is" or "are" or "been" or "did");
        return clause.Words.Any(word => word.IsPerson) && !tellsOfStay;
    }

    /// <summary>Where the speaker was, and with whom: "I was in the garden", "we were together".</summary>
    static Saying[]? Mine(ResolvedClause s)
    {
        // "doing my tasks", but not "nice tasks"
        bool works = s.Has(Work) && (s.IsMe || s.Clause.Words[0].Sense is not (Plain or SmallTalk or Clean or Devil));
        bool wereTogether = s.Has(Together) && s.Has(We);
        bool wasAlone = s.IsMe && s.Has(Alone);
        // "I was with Ida", or a mere "with Ida" to somebody who has asked
        bool namesCompany = s.Company.Length > 0 && (s.IsMe || s.Talk.IsAskedFor(s.Talk.Speaker));
        bool tellsOfStay = s.Rooms.Count > 0 || works || wereTogether || wasAlone || namesCompany;
        if (!tellsOfStay) return null;
        // "I hate the cellar" is no alibi, unless somebody is waiting for one.
        bool isMereTalk = s.Has(Would) || IsRemarkOnRoom(s.Clause) || (!s.IsMe && IsAboutThing(s.Clause));
        bool isAlibiExpected = s.Talk.IsAskedFor(s.Talk.Speaker) || s.Talk.Pending is { Query: Query.Place } || s.Talk.IsAccused;
        return isMereTalk && !isAlibiExpected ? sNothing : ReadStay(s);
    }

    /// <summary>Interprets a clause that tells where the speaker was or, in an answer, where another player or the body was.</summary>
    static Saying[] ReadStay(ResolvedClause s)
    {
        // "kitchen" may answer "where was the body?"
        if (s.Talk.IsAskedForBody && s.Rooms.Count > 0 && !s.IsMe) return s.Say(SayingKind.Saw, whom: [], s.Rooms, with: [s.Talk.Victim!]);
        // "In the bathroom" may answer "where was Ida?"
        if (s.Clause.IsOnly(At, Place, WorkPlace) && s.Talk.Last is { Kind: SayingKind.Asks, Whom: [var third] } && third != s.Talk.Speaker)
            return s.Say(SayingKind.Saw, [third], s.Rooms);
        // "Ida is clean, we were in the library"
        if (s.Has(We) && s.Talk.Said.LastOrDefault() is { Kind: SayingKind.Defends } defence)
            return s.Say(SayingKind.Defends, defence.Whom, s.Rooms, with: [s.Talk.Speaker]);
        // "I followed Ida to the kitchen", where "followed" has the sense Odd
        TablePlayer[] followed = s.IsMe && s.Has(Odd) ? s.Bystanders : [];
        TablePlayer[] companions = [.. s.Others, .. s.Company, .. followed];
        // "I was with her", said of somebody who is blamed
        if (s.Rooms.Count == 0 && companions.Any(s.Talk.IsBlamed)) return s.Say(SayingKind.Defends, whom: companions, with: [s.Talk.Speaker]);
        // "I was alone in the cellar" contradicts a player who says that they were there.
        if (s.Has(Alone) && s.Talk.WhoElseWasIn(s.Rooms) is { } other) return s.Say(SayingKind.Contradicts, [other], s.Rooms);
        // "I was doing tasks", said by somebody who is blamed
        bool isDefence = s.Rooms.Count == 0 && s.Talk.IsBlamed(s.Talk.Speaker);
        return s.SayOfMe(isDefence ? SayingKind.Defends : SayingKind.Answers, s.Rooms, with: companions);
    }
}
