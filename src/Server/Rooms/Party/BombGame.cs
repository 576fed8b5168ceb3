using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Party;

/// <summary>
/// Pass the bomb: all stand in a circle, and who holds a bomb when it goes off sits out the next round.
/// Holding it earns points for who dares.
/// </summary>
sealed class BombGame(PartyMatch party, BombRules rules) : PartyGame(party, "main_PassTheBomb_Game_UI")
{
    const int kOffScreen = -1, kMostReprieves = 2;

    readonly Dictionary<Guest, DateTimeOffset> mCaughtAt = [];
    readonly HashSet<Guest> mHeldBefore = [];
    int mRound, mReprieves;

    public override string Id => Ids.PTB_STATUS;
    public override double Ready => rules.Ready;
    protected override IReadOnlyDictionary<string, double> Stages => rules.Stages;
    int Rounds => rules.Bombs.GetMaxRoundsPossible(Party.Guests.Count);
    RoomState State => Party.Room.State;
    DateTimeOffset Now => Party.Room.World.Now;
    bool IsOpen => Stage is Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE or Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE;

    /// <summary>Programs ask for the places in the circle while the game is announced.</summary>
    public override void Prepare()
    {
        State.Set(Party.Room.Game, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = 1 });
        PlaceAll(round: 1);
    }

    public override void Begin() => Enter(Statuses.PB_INTRO, Statuses.PB_POSINFO, NextRound);

    void NextRound()
    {
        mRound++;
        TakeBack(isLast: mRound == Rounds, fewest: 2);
        Party.ClearRound();
        State.Set(Party.Room.Game, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = mRound });
        if (mRound > 1) PlaceAll(mRound);
        HandOut();
        Enter(Statuses.PB_POSINFO, Statuses.PB_ROUND_OVERLAY, () =>
            Enter(Statuses.PB_ROUND_OVERLAY, Statuses.PB_NORMAL_STATE, () =>
            {
                foreach (Guest holder in Holders()) Catch(holder);
                if (IsAmongBots) Enter(Statuses.PB_NORMAL_STATE, Statuses.PB_HOTTER_STATE, BurnDown);
                else
                    Enter(Statuses.PB_NORMAL_STATE, Statuses.PB_CALM_STATE, () =>
                        Enter(Statuses.PB_CALM_STATE, Statuses.PB_HOT_STATE, () =>
                            Enter(Statuses.PB_HOT_STATE, Statuses.PB_HOTTER_STATE, BurnDown)));
            }));
    }

    /// <summary>Nobody knows when it is too late, not even a program: it is told the longest time.</summary>
    void BurnDown() => Enter(Statuses.PB_HOTTER_STATE, Statuses.PB_EXPLOSIVE_STATE, Hold, Between(rules.Last));

    /// <summary>A new circle of those who are still in.</summary>
    void PlaceAll(int round)
    {
        Guest[] circle = [.. Living];
        Chance.Shuffle(circle);
        foreach (Guest guest in Party.Guests)
        {
            int place = Array.IndexOf(circle, guest);
            State.Set(guest.Actor, Types.PASSTHEBOMB, new PassTheBombComp
            {
                playerId = guest.Id,
                roundNumber = round,
                PositionIndex = place < 0 ? kOffScreen : place,
                NextPlayerIndex = place < 0 ? kOffScreen : (place + 1) % circle.Length,
            });
        }
    }

    /// <summary>The bombs begin far apart, with those who had none yet.</summary>
    void HandOut()
    {
        List<Guest> circle = [.. Living.OrderBy(g => Comp(g).PositionIndex)];
        int bombs = Math.Min(rules.Bombs.GetBombCountFor(circle.Count), circle.Count / 2);
        if (bombs == 0) return;
        int first = Enumerable.Range(0, circle.Count).MinBy(start => Set(start).Count(mHeldBefore.Contains));
        foreach (Guest holder in Set(first)) Change(holder, c => c.isHoldingBomb = true);

        IEnumerable<Guest> Set(int start) => Enumerable.Range(0, bombs).Select(b => circle[(start + b * circle.Count / bombs) % circle.Count]);
    }

    void Catch(Guest holder)
    {
        mHeldBefore.Add(holder);
        DateTimeOffset now = mCaughtAt[holder] = Now;
        Change(holder, c => (c.isHoldingBomb, c.canPassBomb, c.hasRequestedPass, c.NextPlayerIndex) =
            (true, IsFree(Next(holder)), false, Next(holder) is { } next ? Comp(next).PositionIndex : c.PositionIndex));
        if (!holder.Occupant.IsBot) return;
        GuestRules.BombRules habits = Party.Bots.Ptb;
        Party.After(Between(habits.Passes) * habits.Hurries.GetValueOrDefault(Stage, 1), () => PassSoon(holder, now));
    }

    /// <summary>Who can't pass yet tries again a moment later.</summary>
    void PassSoon(Guest holder, DateTimeOffset caughtAt)
    {
        if (!IsOpen || mCaughtAt.GetValueOrDefault(holder) != caughtAt || TryPass(holder)) return;
        Party.After(0.3, () => PassSoon(holder, caughtAt));
    }

    public override void Receive(Guest guest, string type, KeyValues data)
    {
        if (type != Types.PASSTHEBOMB || !new PassTheBombComp(data).hasRequestedPass) return;
        // Only a holder may be told again: of anybody else it would look like a throw.
        if (!TryPass(guest) && !guest.IsOut && Comp(guest).isHoldingBomb) Change(guest, c => c.hasRequestedPass = false);
    }

    /// <summary>He has earned something for each whole second in which he held it.</summary>
    bool TryPass(Guest holder)
    {
        if (!IsOpen || holder.IsOut || !mCaughtAt.TryGetValue(holder, out var since) || (Now - since).TotalSeconds < rules.PassAfter) return false;
        if (Next(holder) is not { } next || !IsFree(next)) return false;
        int earned = (int)(Now - since).TotalSeconds * rules.PointsPerSecond;
        mCaughtAt.Remove(holder);
        // The one to whom he would have thrown may have left: programs draw the throw to whom it names.
        Change(holder, c => (c.isHoldingBomb, c.canPassBomb, c.hasRequestedPass, c.NextPlayerIndex, c.btps) =
            (false, false, false, Comp(next).PositionIndex, c.btps + earned));
        Catch(next);
        LetPassTo(holder);
        return true;
    }

    /// <summary>Whoever waited for him to get rid of his bomb may throw now.</summary>
    void LetPassTo(Guest free)
    {
        foreach (Guest waiting in Holders().Where(h => Next(h) == free && !Comp(h).canPassBomb).ToList()) Change(waiting, c => c.canPassBomb = true);
    }

    public override void Step(float seconds)
    {
        if (!IsOpen) return;
        // Who does nothing holds nobody up.
        foreach (var (holder, since) in mCaughtAt.ToArray())
            if (!holder.Occupant.IsBot && (Now - since).TotalSeconds > rules.Patience && Holders().Any(behind => Next(behind) == holder && HasWaited(behind)))
                TryPass(holder);
    }

    bool HasWaited(Guest behind) => mCaughtAt.TryGetValue(behind, out var since) && (Now - since).TotalSeconds > rules.Warning;

    /// <summary>To whom one was thrown in the last moment has time to throw it on: nobody is hit without a chance.</summary>
    void Hold()
    {
        double left = Holders().Where(holder => !holder.Occupant.IsBot && mCaughtAt.ContainsKey(holder))
            .Select(holder => rules.Reprieve - (Now - mCaughtAt[holder]).TotalSeconds).DefaultIfEmpty().Max();
        if (left > 0 && mReprieves++ < kMostReprieves)
        {
            Party.MoveOnAfter(left, Hold);
            return;
        }
        mReprieves = 0;
        foreach (Guest holder in Holders().ToList()) Change(holder, c => c.canPassBomb = false);
        Enter(Statuses.PB_EXPLOSIVE_STATE, Statuses.PB_EXPLODING_STATE, Explode);
    }

    void Explode()
    {
        foreach (Guest holder in Holders().ToList())
        {
            PutOut(holder);
            if (holder.IsAbsent) Party.After(2, () => PutAt(holder, SpotOf(holder, "EliminatePosTeam"), kIdle));
        }
        mCaughtAt.Clear();
        Enter(Statuses.PB_EXPLODING_STATE, Statuses.PB_POINT_FEEDBACK_STAGE, Pay);
    }

    void Pay()
    {
        foreach (Guest guest in Living.ToList()) Party.AddScore(guest, rules.Points + Comp(guest).btps);
        Enter(Statuses.PB_POINT_FEEDBACK_STAGE, Statuses.PB_POSINFO, () =>
        {
            if (mRound >= Rounds || Party.Guests.Count < 2) Party.GameOver();
            else NextRound();
        });
    }

    /// <summary>His bomb stays in the game, also before its fuse burns: the next free one has it. The last one is not blown up.</summary>
    public override void Left(Guest guest)
    {
        mCaughtAt.Remove(guest);
        bool waits = Stage is Statuses.PB_POSINFO or Statuses.PB_ROUND_OVERLAY;
        if (!IsOpen && !waits) return;
        if (!guest.IsOut && Comp(guest).isHoldingBomb && Living.Count() > 1 && After(Comp(guest).PositionIndex).FirstOrDefault(IsFree) is { } next)
        {
            if (IsOpen) Catch(next);
            else Change(next, c => c.isHoldingBomb = true);
        }
        if (!Living.Any(IsFree) && Living.LastOrDefault() is { } stuck) TakeBomb(stuck);
        foreach (Guest holder in mCaughtAt.Keys.Where(h => Comp(h).canPassBomb != IsFree(Next(h))).ToList())
            Change(holder, c => c.canPassBomb = !c.canPassBomb);
    }

    /// <summary>Nobody is left to whom he could throw it: he must not lose to somebody who gave up.</summary>
    void TakeBomb(Guest holder)
    {
        mCaughtAt.Remove(holder);
        // Programs draw a throw to whom it names.
        Change(holder, c => (c.isHoldingBomb, c.canPassBomb, c.hasRequestedPass, c.NextPlayerIndex) = (false, false, false, kOffScreen));
    }

    public override Vector2 Follow(Guest guest, Vector2 from, Vector2 to) => guest.IsOut ? FollowAside(guest, from, to) : from;

    public override void CleanUp()
    {
        base.CleanUp();
        State.Drop(Party.Room.Game, Types.PASSTHEBOMBGAMEDATA);
    }

    static PassTheBombComp Comp(Guest guest) => guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB)!;
    void Change(Guest guest, Action<PassTheBombComp> change) => State.Change(guest.Actor, Types.PASSTHEBOMB, change);
    IEnumerable<Guest> Holders() => Living.Where(g => Comp(g).isHoldingBomb);
    static bool IsFree(Guest? guest) => guest is not null && !Comp(guest).isHoldingBomb;
    Guest? Next(Guest guest) => After(Comp(guest).PositionIndex).FirstOrDefault(g => g != guest);

    /// <summary>Those in the circle from that place on, all the way round.</summary>
    IEnumerable<Guest> After(int place)
    {
        List<Guest> circle = [.. Living.OrderBy(g => Comp(g).PositionIndex)];
        return circle.Where(g => Comp(g).PositionIndex > place).Concat(circle.Where(g => Comp(g).PositionIndex <= place));
    }
}
