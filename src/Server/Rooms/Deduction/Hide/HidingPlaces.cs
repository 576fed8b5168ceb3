using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Classic;
using Server.Rooms.Classic;

namespace Server.Rooms.Deduction.Hide;

/// <summary>All hiding places of a match. Lets players hide and search, and tells seekers only what they have seen or found.</summary>
public sealed class HidingPlaces
{
    /// <summary>Seconds of tolerance for countdowns, since the clocks of client and server never quite agree.</summary>
    const double kClockTolerance = 0.5;

    /// <summary>
    /// Seconds after the end of a player's time in a hiding place at which the server throws them out, if their own client hasn't let them out by then.
    /// </summary>
    const double kLeaveTolerance = 1.5;

    readonly HideMatch mMatch;

    /// <summary>When each hider may hide again, when each seeker may search again, and when each hidden player must come out.</summary>
    readonly Dictionary<Suspect, DateTimeOffset> mMayHide = [], mMaySearch = [], mMustLeave = [];

    /// <summary>The false position of a hidden player for seekers who don't know where the player is. It tells only that the player is hidden.</summary>
    readonly Position mHiddenPosition = new(0, 0, ventId: null, hiddenAtId: "0", Direction.LEFT, (int)PlayerState.Idle);

    public HidingPlaces(HideMatch match)
    {
        mMatch = match;
        All = [.. match.Map.Hides.Take(match.Room.Settings.NoOfHideSpots).Select(hide => new HidingPlace(hide))];
    }

    public IReadOnlyList<HidingPlace> All { get; }

    public HidingPlace? Of(Suspect who) => All.FirstOrDefault(place => place.Occupant == who);

    HidingPlace? Find(int id) => All.FirstOrDefault(place => place.Id == id);

    DateTimeOffset Now => mMatch.Now;

    public void Receive(Suspect sender, AnimationData request)
    {
        if (Find(request.VentId) is not { } place) return;
        switch (request.Type)
        {
            case AnimationType.HIDDEN_IN: Enter(sender, place); break;
            case AnimationType.HIDDEN_OUT when place.Occupant == sender: Leave(sender); break;
            case AnimationType.SEARCHING: Search(sender, place); break;
        }
    }

    public bool Enter(Suspect who, HidingPlace place)
    {
        if (who.IsDevil || !who.IsPlaying || !mMatch.IsRunning || Of(who) is not null) return false;
        if (place.Occupant is not null || IsSearched(place)) return false;
        if (Now + TimeSpan.FromSeconds(kClockTolerance) < mMayHide.GetValueOrDefault(who)) return false;
        if (place.ReachFrom(who.Place) > mMatch.Rules.Reach.Use + mMatch.ReachTolerance) return false;
        place.Occupant = who;
        place.KnownTo.Clear();
        place.KnownTo.UnionWith(mMatch.Devils.Where(devil => mMatch.Eyes.Sees(devil, who)));
        mMustLeave[who] = Now + TimeSpan.FromMilliseconds(mMatch.Room.Settings.HideEjectCoolDown);
        Tell(AnimationType.HIDDEN_IN, who, place);
        who.Seat.MoveTo(place.Inside);
        return true;
    }

    public bool Leave(Suspect who)
    {
        if (Of(who) is not { } place || IsSearched(place)) return false;
        Tell(AnimationType.HIDDEN_OUT, who, place);
        place.Occupant = null;
        mMayHide[who] = Now + TimeSpan.FromMilliseconds(mMatch.Room.Settings.HideCoolDown);
        mMatch.PutBefore(place, who);
        // A player's own client lets them out when their time is over. By the server's clock, that may be a little early.
        bool isTimeOver = Now + TimeSpan.FromSeconds(kClockTolerance) >= mMustLeave[who];
        // Those who come out before that make no noise.
        if (isTimeOver) mMatch.HeardAt(place.Exit);
        return true;
    }

    public bool Search(Suspect seeker, HidingPlace place)
    {
        if (!seeker.IsDevil || !seeker.IsPlaying || mMatch.Rests(seeker)) return false;
        if (!mMatch.IsRunning || IsSearched(place)) return false;
        if (Now + TimeSpan.FromSeconds(kClockTolerance) < mMaySearch.GetValueOrDefault(seeker)) return false;
        if (place.ReachFrom(seeker.Place) > mMatch.Rules.Reach.Use + mMatch.ReachTolerance) return false;
        mMaySearch[seeker] = Now + TimeSpan.FromSeconds(mMatch.Rules.Search.Lock);
        place.Searcher = seeker;
        place.SearchedAt = Now;
        if (place.Occupant is { } found)
        {
            // The seeker is about to see who is inside.
            bool isNews = place.KnownTo.Add(seeker);
            if (isNews) Tell(AnimationType.HIDDEN_IN, found, place, only: seeker.Seat);
        }
        Tell(AnimationType.SEARCHING, seeker, place);
        return true;
    }

    public bool IsSearched(HidingPlace place) => place.Searcher is not null && (Now - place.SearchedAt).TotalSeconds < mMatch.Rules.Search.Seconds;

    public bool MaySearch(Suspect seeker) => Now >= mMaySearch.GetValueOrDefault(seeker);

    public bool MayHide(Suspect who) => Now >= mMayHide.GetValueOrDefault(who);

    /// <summary>Whether the seeker is searching the place at the moment, and so can catch a player inside.</summary>
    public bool IsSearching(Suspect seeker, HidingPlace place) => place.Searcher == seeker && IsSearched(place);

    /// <summary>Throws out players whose time in a hiding place is over.</summary>
    public void Step()
    {
        foreach (HidingPlace place in All)
        {
            if (place.Occupant is not { } who) continue;
            if (IsSearched(place))
            {
                // The countdown stands still during a search.
                mMustLeave[who] += RoomLoop.Step;
                continue;
            }
            double tolerance = who.IsBot ? 0 : kLeaveTolerance;
            if (Now > mMustLeave[who] + TimeSpan.FromSeconds(tolerance)) Leave(who);
        }
    }

    /// <summary>Frees the hiding place of a player who was caught or has left.</summary>
    public void Free(Suspect who)
    {
        if (Of(who) is { } place) place.Occupant = null;
    }

    /// <summary>Position of a player as the reader gets it. Seekers who don't know where a player is hidden get a false one.</summary>
    public Position PlaceFor(ClassicSeat reader, Suspect who)
    {
        Position position = who.Seat.Position!;
        if (Of(who) is not { } place || mMatch.Find(reader) is not { IsDevil: true, IsPlaying: true } seeker) return position;
        return place.KnownTo.Contains(seeker) ? position : mHiddenPosition;
    }

    /// <summary>Shows that somebody hides, comes out or searches.</summary>
    /// <param name="only">The only player whose client shows it; null for everybody who may know it.</param>
    void Tell(AnimationType type, Suspect who, HidingPlace place, ClassicSeat? only = null)
    {
        // The message uses the fields of vents. Unlike vents, hiding places have no arrows.
        KeyValues message = new AnimationData { Type = type, PlayerId = new(who.Id), VentId = place.Id, VentArrowId = -1 }.ToSFS();
        foreach (ClassicSeat reader in mMatch.Room.Seats)
        {
            bool isLeftOut = only is not null ? reader != only : IsKeptFrom(reader, type, place);
            if (isLeftOut) continue;
            reader.Visitor?.Send(RoomHandleCommands.RELAY_ANIMATION, message);
        }
    }

    /// <summary>Whether it is kept secret from the reader that somebody hides, comes out or searches. Hiders always know which places are taken.</summary>
    bool IsKeptFrom(ClassicSeat reader, AnimationType type, HidingPlace place)
    {
        if (mMatch.Find(reader) is not { IsPlaying: true } suspect) return false;
        if (type == AnimationType.SEARCHING) return mMatch.PositionFilter.IsFar(suspect, place.Exit);
        if (!suspect.IsDevil || place.KnownTo.Contains(suspect)) return false;
        // A seeker who doesn't know of the hidden player only sees them come out, and only from nearby.
        return type == AnimationType.HIDDEN_IN || mMatch.PositionFilter.IsFar(suspect, place.Exit);
    }
}
