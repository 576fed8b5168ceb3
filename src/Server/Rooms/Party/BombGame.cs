using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Party;

/// <summary>
/// The party game "Pass the bomb". The players stand in a circle, and each throws a bomb to the next one. Those who hold a bomb when it goes off usually sit
/// out the next round. But holding a bomb for longer earns more points.
/// </summary>
sealed class BombGame(PartyMatch party, BombRules rules) : PartyGame(party, "main_PassTheBomb_Game_UI")
{
    /// <summary>Position index of players who aren't in the circle.</summary>
    const int kOffScreen = -1;

    /// <summary>Greatest number of times that the explosion is delayed in a round, for players who have just caught a bomb.</summary>
    const int kMaxReprieves = 2;

    /// <summary>Seconds until a bot tries again to throw its bomb.</summary>
    const double kRetryDelay = 0.3;

    /// <summary>Seconds after the explosion until eliminated bots and disconnected players are moved aside. Others are moved by their clients.</summary>
    const double kMoveAsideDelay = 2;

    readonly Dictionary<Guest, DateTimeOffset> mCaughtAt = [];
    readonly HashSet<Guest> mHeldBefore = [];
    int mRound, mReprieves;

    public override string Id => Ids.PTB_STATUS;
    public override double Ready => rules.Ready;
    protected override IReadOnlyDictionary<string, double> Stages => rules.Stages;
    int Rounds => rules.Bombs.GetMaxRoundsPossible(Party.Guests.Count);
    RoomState State => Party.Room.State;
    DateTimeOffset Now => Party.Room.World.Now;
    bool CanThrow => Stage is Statuses.PB_NORMAL_STATE or Statuses.PB_CALM_STATE or Statuses.PB_HOT_STATE or Statuses.PB_HOTTER_STATE;

    /// <summary>Gives the players random places in the circle. Clients ask for them while the game is announced.</summary>
    public override void Prepare()
    {
        State.Set(Party.Room.Game, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = 1 });
        PlaceAll(round: 1);
    }

    public override void Begin() => Enter(Statuses.PB_INTRO, next: Statuses.PB_POSINFO, NextRound);

    void NextRound()
    {
        mRound++;
        Readmit(isLast: mRound == Rounds, minPlayers: 2);
        Party.ClearRound();
        State.Set(Party.Room.Game, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = mRound });
        if (mRound > 1) PlaceAll(mRound);
        HandOut();
        Enter(Statuses.PB_POSINFO, next: Statuses.PB_ROUND_OVERLAY, AnnounceRound);
    }

    void AnnounceRound() => Enter(Statuses.PB_ROUND_OVERLAY, next: Statuses.PB_NORMAL_STATE, BeginThrowing);

    /// <summary>Lets the players throw their bombs, in stages that become more and more dangerous.</summary>
    void BeginThrowing()
    {
        // The time for which the players hold their bombs counts from now.
        foreach (Guest holder in Holders()) Catch(holder);
        // If only bots are still in, the calm and the hot stage are skipped, since the players wait for the next round.
        if (IsAmongBots) Enter(Statuses.PB_NORMAL_STATE, next: Statuses.PB_HOTTER_STATE, BurnDown);
        else Enter(Statuses.PB_NORMAL_STATE, next: Statuses.PB_CALM_STATE, BeginCalmStage);

        void BeginCalmStage() => Enter(Statuses.PB_CALM_STATE, next: Statuses.PB_HOT_STATE, BeginHotStage);
        void BeginHotStage() => Enter(Statuses.PB_HOT_STATE, next: Statuses.PB_HOTTER_STATE, BurnDown);
    }

    /// <summary>Starts the last stage in which bombs can be thrown. Its random length is secret, so clients get the longest possible one.</summary>
    void BurnDown() => Enter(Statuses.PB_HOTTER_STATE, next: Statuses.PB_EXPLOSIVE_STATE, EndThrowing, ends: Between(rules.Last));

    /// <summary>Forms a new circle of the players who are still in.</summary>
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

    /// <summary>Hands out the bombs evenly around the circle, if possible to players who haven't held one yet.</summary>
    void HandOut()
    {
        List<Guest> circle = [.. Living.OrderBy(g => Comp(g).PositionIndex)];
        // At least one player stands between two bombs, so that each can be thrown.
        int bombs = Math.Min(rules.Bombs.GetBombCountFor(circle.Count), circle.Count / 2);
        if (bombs == 0) return;
        int bestStart = Enumerable.Range(0, circle.Count).MinBy(start => HoldersFrom(start).Count(mHeldBefore.Contains));
        foreach (Guest holder in HoldersFrom(bestStart)) Change(holder, c => c.isHoldingBomb = true);

        IEnumerable<Guest> HoldersFrom(int start)
        {
            for (int bomb = 0; bomb < bombs; bomb++)
            {
                int place = start + bomb * circle.Count / bombs;
                yield return circle[place % circle.Count];
            }
        }
    }

    void Catch(Guest holder)
    {
        mHeldBefore.Add(holder);
        DateTimeOffset caughtAt = Now;
        mCaughtAt[holder] = caughtAt;
        Change(holder, c =>
        {
            c.isHoldingBomb = true;
            c.canPassBomb = CanCatch(Next(holder));
            c.hasRequestedPass = false;
            c.NextPlayerIndex = Next(holder) is { } next ? Comp(next).PositionIndex : c.PositionIndex;
        });
        if (!holder.Occupant.IsBot) return;
        GuestRules.BombRules habits = Party.Bots.Ptb;
        double delay = Between(habits.Passes) * habits.Hurries.GetValueOrDefault(Stage, 1);
        Party.After(delay, () => PassSoon(holder, caughtAt));
    }

    /// <summary>Lets a bot throw its bomb. If it can't yet, it tries again a moment later.</summary>
    void PassSoon(Guest holder, DateTimeOffset caughtAt)
    {
        bool stillHolds = mCaughtAt.GetValueOrDefault(holder) == caughtAt;
        if (!CanThrow || !stillHolds) return;
        bool isPassed = TryPass(holder);
        if (!isPassed) Party.After(kRetryDelay, () => PassSoon(holder, caughtAt));
    }

    public override void Receive(Guest guest, string type, KeyValues data)
    {
        if (type != Types.PASSTHEBOMB || !new PassTheBombComp(data).hasRequestedPass) return;
        bool isPassed = TryPass(guest);
        if (isPassed || guest.IsOut) return;
        // Only a player with a bomb gets an answer. For anybody else, clients would show it as a throw.
        if (Comp(guest).isHoldingBomb) Change(guest, c => c.hasRequestedPass = false);
    }

    /// <summary>
    /// Throws the player's bomb to the next player, if that is possible now. If the thrower survives the round, they get points for each whole second in which
    /// they held it.
    /// </summary>
    bool TryPass(Guest holder)
    {
        if (!CanThrow || holder.IsOut || !mCaughtAt.TryGetValue(holder, out var since)) return false;
        double secondsHeld = (Now - since).TotalSeconds;
        if (secondsHeld < rules.PassAfter) return false;
        if (Next(holder) is not { } next || !CanCatch(next)) return false;
        int earned = (int)secondsHeld * rules.PointsPerSecond;
        mCaughtAt.Remove(holder);
        Change(holder, c =>
        {
            c.isHoldingBomb = false;
            c.canPassBomb = false;
            c.hasRequestedPass = false;
            // Clients draw the throw towards this place. Whoever was next when the bomb was caught may have left.
            c.NextPlayerIndex = Comp(next).PositionIndex;
            c.btps += earned;
        });
        Catch(next);
        LetPassTo(holder);
        return true;
    }

    /// <summary>Lets other players throw their bomb to this one, who has just got rid of a bomb.</summary>
    void LetPassTo(Guest free)
    {
        List<Guest> waiting = [.. Holders().Where(h => Next(h) == free && !Comp(h).canPassBomb)];
        foreach (Guest holder in waiting) Change(holder, c => c.canPassBomb = true);
    }

    public override void Step(float seconds)
    {
        if (!CanThrow) return;
        // A player who does nothing must not hold others up. After a while, their bomb is thrown for them.
        foreach (var (holder, since) in mCaughtAt.ToArray())
        {
            bool isSlow = !holder.Occupant.IsBot && (Now - since).TotalSeconds > rules.Patience;
            if (isSlow && HoldsUpAnother(holder)) TryPass(holder);
        }
    }

    bool HoldsUpAnother(Guest holder) => Holders().Any(behind => Next(behind) == holder && HasWaited(behind));

    bool HasWaited(Guest behind) => mCaughtAt.TryGetValue(behind, out var since) && (Now - since).TotalSeconds > rules.Warning;

    /// <summary>
    /// Ends the throwing and lets the bombs explode. If players have just caught one, they first get time to throw it, up to <see cref="kMaxReprieves"/> times.
    /// </summary>
    void EndThrowing()
    {
        IEnumerable<Guest> players = Holders().Where(holder => !holder.Occupant.IsBot && mCaughtAt.ContainsKey(holder));
        double secondsToThrow = players.Select(holder => rules.Reprieve - (Now - mCaughtAt[holder]).TotalSeconds).DefaultIfEmpty().Max();
        if (secondsToThrow > 0 && mReprieves < kMaxReprieves)
        {
            mReprieves++;
            Party.MoveOnAfter(secondsToThrow, EndThrowing);
            return;
        }
        mReprieves = 0;
        foreach (Guest holder in Holders().ToList()) Change(holder, c => c.canPassBomb = false);
        Enter(Statuses.PB_EXPLOSIVE_STATE, next: Statuses.PB_EXPLODING_STATE, Explode);
    }

    void Explode()
    {
        foreach (Guest holder in Holders().ToList())
        {
            PutOut(holder);
            if (holder.IsAbsent) Party.After(kMoveAsideDelay, () => PutAt(holder, SpotOf(holder, kWaitingSpots), kIdle));
        }
        mCaughtAt.Clear();
        Enter(Statuses.PB_EXPLODING_STATE, next: Statuses.PB_POINT_FEEDBACK_STAGE, Pay);
    }

    void Pay()
    {
        foreach (Guest guest in Living.ToList())
        {
            int earnedByHolding = Comp(guest).btps;
            Party.AddScore(guest, rules.Points + earnedByHolding);
        }
        Enter(Statuses.PB_POINT_FEEDBACK_STAGE, next: Statuses.PB_POSINFO, () =>
        {
            if (mRound >= Rounds || Party.Guests.Count < 2) Party.GameOver();
            else NextRound();
        });
    }

    /// <summary>
    /// Called when a player has left. Unless the throwing is over, their bomb goes to the next player without one. If only players with bombs remain, one of
    /// the bombs is taken away.
    /// </summary>
    public override void Left(Guest guest)
    {
        mCaughtAt.Remove(guest);
        bool isAboutToThrow = Stage is Statuses.PB_POSINFO or Statuses.PB_ROUND_OVERLAY;
        if (!CanThrow && !isAboutToThrow) return;
        bool leavesBomb = !guest.IsOut && Comp(guest).isHoldingBomb;
        if (leavesBomb) HandOnBombOf(guest);
        if (!Living.Any(CanCatch) && Living.LastOrDefault() is { } stuck) TakeBomb(stuck);
        foreach (Guest holder in mCaughtAt.Keys)
        {
            bool canPass = CanCatch(Next(holder));
            if (Comp(holder).canPassBomb != canPass) Change(holder, c => c.canPassBomb = canPass);
        }
    }

    /// <summary>Gives the bomb of a player who has left to the next player without one, if there is any.</summary>
    void HandOnBombOf(Guest leaver)
    {
        // A player who is left alone doesn't get the bomb, since there is nobody to throw it to.
        if (Living.Count() <= 1) return;
        if (PlayersAfter(Comp(leaver).PositionIndex).FirstOrDefault(CanCatch) is not { } next) return;
        // Before the throwing begins, the player only gets the bomb. BeginThrowing then counts as the catch.
        if (CanThrow) Catch(next);
        else Change(next, c => c.isHoldingBomb = true);
    }

    /// <summary>Takes the bomb from a player who has nobody left to throw it to. They must not lose because somebody else gave up.</summary>
    void TakeBomb(Guest holder)
    {
        mCaughtAt.Remove(holder);
        // Without a receiver, clients don't draw a throw.
        Change(holder, c =>
        {
            c.isHoldingBomb = false;
            c.canPassBomb = false;
            c.hasRequestedPass = false;
            c.NextPlayerIndex = kOffScreen;
        });
    }

    /// <summary>Players in the circle stand still. Only those who are out can walk.</summary>
    public override Vector2 Follow(Guest guest, Vector2 from, Vector2 to) => guest.IsOut ? FollowAside(guest, from, to) : from;

    public override void CleanUp()
    {
        base.CleanUp();
        State.Drop(Party.Room.Game, Types.PASSTHEBOMBGAMEDATA);
    }

    static PassTheBombComp Comp(Guest guest) => guest.Actor.FindOne<PassTheBombComp>(Types.PASSTHEBOMB)!;
    void Change(Guest guest, Action<PassTheBombComp> change) => State.Change(guest.Actor, Types.PASSTHEBOMB, change);
    IEnumerable<Guest> Holders() => Living.Where(g => Comp(g).isHoldingBomb);
    static bool CanCatch(Guest? guest) => guest is not null && !Comp(guest).isHoldingBomb;
    Guest? Next(Guest guest) => PlayersAfter(Comp(guest).PositionIndex).FirstOrDefault(g => g != guest);

    /// <summary>All players in the circle, beginning with the first one after this place.</summary>
    IEnumerable<Guest> PlayersAfter(int place)
    {
        List<Guest> circle = [.. Living.OrderBy(g => Comp(g).PositionIndex)];
        return circle.Where(g => Comp(g).PositionIndex > place).Concat(circle.Where(g => Comp(g).PositionIndex <= place));
    }
}
