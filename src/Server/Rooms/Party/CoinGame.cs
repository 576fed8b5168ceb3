using System.Globalization;
using System.Numerics;
using Protocol;
using Protocol.Rooms;

namespace Server.Rooms.Party;

/// <summary>
/// The party game "Coin frenzy". Up to four players sit round a block of tiles and jump at the same time. Those who land alone get the coins of their tile.
/// </summary>
sealed class CoinGame(PartyMatch party, CoinRules rules) : PartyGame(party, "main_CoinFrenzy_Game_UI")
{
    /// <summary>Tiles that can be reached from each seat. The seats are on tiles 1, 3, 5 and 7.</summary>
    static readonly Dictionary<int, int[]> sReach = new() { [1] = [0, 2, 4], [3] = [0, 4, 6], [5] = [2, 4, 8], [7] = [4, 6, 8] };
    static readonly int[] sCoinTiles = [0, 2, 4, 6, 8];
    const int kTiles = 9;

    /// <summary>Tile that each player has chosen. Messages count tiles from 1 in `nPosition`, where 0 means that the player has chosen none.</summary>
    readonly Dictionary<Guest, int> mChoices = [];
    int mRound;

    /// <summary>When the players could begin to choose a tile, and when one of them last changed their choice.</summary>
    DateTimeOffset mOpenedAt, mChosenAt;

    public override string Id => Ids.GFG_STATUS;
    public override double Ready => rules.Ready;
    protected override IReadOnlyDictionary<string, double> Stages => rules.Stages;
    RoomState State => Party.Room.State;
    DateTimeOffset Now => Party.Room.World.Now;

    /// <summary>
    /// True while players see the others' choices. Later choices stay secret until nobody can change theirs any more. Otherwise, a client could use them to
    /// always take the best tile.
    /// </summary>
    bool ShowsChoices
    {
        get
        {
            // Players who sit with their own squad have no rivals at their block of tiles.
            if (Party.SquadsSitTogether) return true;
            if (mRound == 1) return true;
            // In the next rounds, choices are only shown at first, and for a shorter time in each round.
            return mRound <= rules.HelpRounds && (Now - mOpenedAt).TotalSeconds < rules.HelpDelay / mRound;
        }
    }

    bool CanChoose => Stage is Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE or Statuses.GG_PLATFORM_PRESELECTION_STAGE
        or Statuses.GG_PLATFORM_SELECTION_STAGE or Statuses.GG_PLATFORM_READY_STAGE;

    public override void Prepare()
    {
        foreach (string team in Ids.TEAM_IDS)
        {
            Actor actor = State.Find(Types.TEAM, team) ?? State.Add(Types.TEAM, team);
            State.Set(actor, Types.GO_FOR_GOLD, new GoForGold { playGround = [.. new int[kTiles]] });
        }
        foreach (Guest guest in Party.Guests)
            State.Set(guest.Actor, Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { team = TeamOf(guest), cPosition = SeatOf(guest) + 1 });
    }

    public override void Begin() => Enter(Statuses.GG_TEAM_REVEAL, next: Statuses.GG_ROUND_OVERLAY, NextRound);

    void NextRound()
    {
        mRound++;
        mChoices.Clear();
        Party.ClearRound();
        foreach (Guest guest in Party.Guests)
            Change(guest, p =>
            {
                p.nPosition = 0;
                p.isCollide = false;
                p.roundNo = mRound;
            });
        foreach (string team in Ids.TEAM_IDS)
        {
            if (State.Find(Types.TEAM, team) is not { } actor) continue;
            State.Set(actor, Types.GO_FOR_GOLD, new GoForGold { roundNo = mRound, playGround = DrawCoins() });
        }
        Enter(Statuses.GG_ROUND_OVERLAY, next: Statuses.GG_COIN_SPIN_STAGE, SpinCoins);

        void SpinCoins() => Enter(Statuses.GG_COIN_SPIN_STAGE, next: Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE, BeginChoosing);
    }

    List<int> DrawCoins()
    {
        int[] coins = [.. rules.Coins];
        Chance.Shuffle(coins);
        var tiles = new int[kTiles];
        foreach (var (i, tile) in sCoinTiles.Index()) tiles[tile] = coins[i];
        return [.. tiles];
    }

    void BeginChoosing()
    {
        int round = mRound;
        mOpenedAt = Now;
        foreach (Guest bot in Party.Guests.Where(g => g.Occupant.IsBot))
        {
            double delay = Between(Party.Bots.Gfg.Thinks);
            Party.After(delay, () => Think(bot, round));
        }
        Enter(Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE, next: Statuses.GG_PLATFORM_PRESELECTION_STAGE, () =>
        {
            // The stage may have ended early, and the next round may have begun.
            if (round == mRound) EndMainSelection();
        });
    }

    /// <summary>Ends the stage early once there is nobody left to wait for. Players who would bump into somebody keep their time to think.</summary>
    public override void Step(float seconds)
    {
        if (Stage != Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE) return;
        bool isQuiet = (Now - mChosenAt).TotalSeconds >= rules.Settles;
        if (isQuiet && Party.Guests.All(HasSettled)) EndMainSelection();
    }

    bool HasSettled(Guest guest)
    {
        if (guest.Occupant.IsBot) return mChoices.ContainsKey(guest);
        if (guest.IsAbsent) return true;
        return mChoices.TryGetValue(guest, out int tile) && !IsWantedByOthers(guest, tile);
    }

    bool IsWantedByOthers(Guest guest, int tile) => OthersAtBlock(guest).Any(other => HasChosen(other, tile));

    bool HasChosen(Guest guest, int tile) => mChoices.TryGetValue(guest, out int chosen) && chosen == tile;

    /// <summary>Whether somebody else wants the tile, as far as the player can see.</summary>
    bool LooksTaken(Guest guest, int tile) =>
        OthersAtBlock(guest).Any(other => other.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION)?.nPosition == tile + 1);

    /// <summary>Ends the main stage of choosing. Players can still change their choice until <see cref="Reveal"/>.</summary>
    void EndMainSelection()
    {
        if (Stage != Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE) return;
        Enter(Statuses.GG_PLATFORM_PRESELECTION_STAGE, next: Statuses.GG_PLATFORM_SELECTION_STAGE, Select);

        void Select() => Enter(Statuses.GG_PLATFORM_SELECTION_STAGE, next: Statuses.GG_PLATFORM_READY_STAGE, GetReady);
        void GetReady() => Enter(Statuses.GG_PLATFORM_READY_STAGE, next: Statuses.GG_PLATFORM_EDIT_STAGE, Reveal);
    }

    /// <summary>Shows all choices, which can't be changed any more.</summary>
    void Reveal()
    {
        foreach (var (guest, tile) in mChoices) Change(guest, p => p.nPosition = tile + 1);
        Enter(Statuses.GG_PLATFORM_EDIT_STAGE, next: Statuses.GG_JUMP_STAGE, Jump);
    }

    void Think(Guest guest, int round)
    {
        if (!CanChoose || round != mRound || !Party.Guests.Contains(guest)) return;
        bool looksAgain = Party.SquadsSitTogether ? ThinkInSquad(guest) : ThinkAmongRivals(guest);
        if (looksAgain) Party.After(Between(Party.Bots.Gfg.Looks), () => Think(guest, round));
    }

    /// <summary>
    /// Lets a bot choose a tile. If it has chosen already and a rival shows the same tile, it may give way and choose again. Returns true if the bot will look
    /// at the others' choices once more.
    /// </summary>
    bool ThinkAmongRivals(Guest guest)
    {
        if (mChoices.TryGetValue(guest, out int current))
        {
            if (!LooksTaken(guest, current)) return false;
            bool givesWay = Chance.NextDouble() < Party.Bots.Gfg.Swerves;
            if (!givesWay) return false;
        }
        Choose(guest, worthOfTaken: 0.45);
        return true;
    }

    /// <summary>
    /// Lets a bot choose a tile. If it pays attention, it avoids the tiles that others in its squad have chosen. If a player later chooses the bot's tile, the
    /// bot chooses again. Always returns true, since the bot goes on looking at the others' choices.
    /// </summary>
    bool ThinkInSquad(Guest guest)
    {
        if (mChoices.TryGetValue(guest, out int current))
        {
            bool isWantedByPlayer = OthersAtBlock(guest).Any(friend => !friend.Occupant.IsBot && HasChosen(friend, current));
            if (isWantedByPlayer) Choose(guest, worthOfTaken: -1);
        }
        else
        {
            bool paysAttention = Chance.NextDouble() < Party.Bots.Gfg.Swerves;
            Choose(guest, worthOfTaken: paysAttention ? -1 : 1);
        }
        return true;
    }

    /// <param name="worthOfTaken">Factor for the coins of a tile that somebody else wants. If it is negative, the bot prefers any other tile.</param>
    void Choose(Guest guest, double worthOfTaken)
    {
        var coins = CoinsOf(guest);
        int best = sReach[SeatOf(guest)].MaxBy(WorthOf);
        SetChoice(guest, best);

        double WorthOf(int tile)
        {
            // Bots don't judge the worth of a tile exactly.
            double estimate = coins[tile] * (0.7 + 0.6 * Chance.NextDouble());
            if (LooksTaken(guest, tile)) estimate *= worthOfTaken;
            // Even a tile without coins is worth a little, so it may be better than a taken one.
            return estimate + Chance.NextDouble();
        }
    }

    void SetChoice(Guest guest, int tile)
    {
        if (!HasChosen(guest, tile)) mChosenAt = Now;
        mChoices[guest] = tile;
        if (ShowsChoices) Change(guest, p => p.nPosition = tile + 1);
    }

    /// <summary>Takes a player's choice of a tile, if they can still choose and can reach it. Nothing else in the message counts.</summary>
    public override void Receive(Guest guest, string type, KeyValues data)
    {
        if (type != Types.GO_FOR_GOLD_PLAYER_POSITION) return;
        int tile = new GoForGoldPlayerPosition(data).nPosition - 1;
        if (CanChoose && sReach[SeatOf(guest)].Contains(tile)) SetChoice(guest, tile);
        // Changes nothing, but sends the component again, as an answer to a refused choice.
        else Change(guest, _ => { });
    }

    void Jump()
    {
        foreach (Guest guest in Party.Guests)
        {
            if (!mChoices.TryGetValue(guest, out int tile)) continue;
            Change(guest, p =>
            {
                p.nPosition = tile + 1;
                p.isCollide = IsWantedByOthers(guest, tile);
            });
        }
        Enter(Statuses.GG_JUMP_STAGE, next: Statuses.GG_COIN_INVISIBLE_STAGE, HideCoins);

        void HideCoins() => Enter(Statuses.GG_COIN_INVISIBLE_STAGE, next: Statuses.GG_RETURN_TO_BASE_STAGE, Return);
        void Return() => Enter(Statuses.GG_RETURN_TO_BASE_STAGE, next: Statuses.GG_POINT_FEEDBACK_STAGE, Pay);
    }

    void Pay()
    {
        foreach (Guest guest in Party.Guests)
        {
            var place = guest.Actor.FindOne<GoForGoldPlayerPosition>(Types.GO_FOR_GOLD_PLAYER_POSITION)!;
            bool landsAlone = place is { isCollide: false, nPosition: > 0 };
            int coins = landsAlone ? CoinsOf(guest)[place.nPosition - 1] : 0;
            int points = Party.AddScore(guest, coins * rules.PointsPerCoin);
            bool getsMost = coins == rules.Coins.Max();
            if (place.isCollide) Party.Feel(guest, isGlad: false);
            else if (getsMost) Party.Feel(guest, isGlad: true);
            Change(guest, p => p.roundScoreList.Add(points.ToString(CultureInfo.InvariantCulture)));
        }
        Enter(Statuses.GG_POINT_FEEDBACK_STAGE, next: Statuses.GG_ROUND_OVERLAY, () =>
        {
            if (mRound == rules.Rounds) Party.GameOver();
            else NextRound();
        });
    }

    public override void Left(Guest guest) => mChoices.Remove(guest);

    void Change(Guest guest, Action<GoForGoldPlayerPosition> change) => State.Change(guest.Actor, Types.GO_FOR_GOLD_PLAYER_POSITION, change);

    List<int> CoinsOf(Guest guest) => State.Find(Types.TEAM, TeamOf(guest))!.FindOne<GoForGold>(Types.GO_FOR_GOLD)!.playGround;

    IEnumerable<Guest> OthersAtBlock(Guest guest) => Party.Guests.Where(g => g != guest && TeamOf(g) == TeamOf(guest));

    static string TeamOf(Guest guest) => guest.Actor.FindOne<PlayerIds>(Types.PLAYER_IDS)?.TeamId ?? "";

    /// <summary>Tile on which the player sits: 1, 3, 5 or 7.</summary>
    static int SeatOf(Guest guest) => 2 * guest.Side + 1;
}
