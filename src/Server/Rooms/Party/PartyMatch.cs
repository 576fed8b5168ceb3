using System.Numerics;
using System.Runtime.InteropServices;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms.Party;

/// <summary>A match of several small games between squads. Players who are out return for the next game, and the points of all games count.</summary>
public sealed class PartyMatch : Match
{
    const string kTimer = "party";

    /// <summary>Id of the components with the points of the present round.</summary>
    const string kThisRound = "cr";

    /// <summary>Seconds until the players leave the results once all of them want another match.</summary>
    const double kLeaveDelay = 3;

    readonly Action mMatchOver;
    readonly PartyRules mRules;
    readonly List<Guest> mGuests = [];
    readonly Dictionary<string, int> mSquadScores = [];
    readonly List<PartyGame> mGames = [];
    List<string> mSquadIds = [];
    DateTimeOffset mBeganAt, mLastStep;
    bool mIsRevealed, mHasEnded, mIsLeaving;
    int mGameIndex;

    public PartyMatch(ActorRoom room, Action onOver) : base(room)
    {
        mMatchOver = onOver;
        mRules = room.Numbers<PartyRules>();
        Bots = room.Numbers<GuestRules>().Bots;
        string[] order = [.. mRules.Games];
        World.Chance.Shuffle(order);
        // A game that is set for testing comes first.
        IEnumerable<string> games = order.OrderBy(id => id == World.FirstPartyGame ? 0 : 1).Take(mRules.GamesPerMatch);
        foreach (string game in games) mGames.Add(Create(game));
    }

    public PartyRules Rules => mRules;
    public GuestRules.BotRules Bots { get; }

    /// <summary>Everybody who plays and hasn't left.</summary>
    public IReadOnlyList<Guest> Guests => mGuests;

    /// <summary>Ids of the squads with the best one first; empty until the match has ended.</summary>
    public IReadOnlyList<string> Ranking { get; private set; } = [];
    internal PartyGame Game => mGames[mGameIndex];
    int Multiplier => mGames.Count > 1 ? mRules.Multipliers[Math.Min(mGameIndex, mRules.Multipliers.Length - 1)] : 1;

    public int ScoreOf(string squadId) => mSquadScores.GetValueOrDefault(squadId);

    PartyGame Create(string id) => id switch
    {
        Ids.FIL_STATUS => new LavaGame(this, mRules.Fil),
        Ids.GFG_STATUS => new CoinGame(this, mRules.Gfg),
        Ids.PTB_STATUS => new BombGame(this, mRules.Ptb),
        _ => throw new InvalidDataException($"a party knows no game \"{id}\""),
    };

    /// <summary>Runs an action later, unless the match is over by then.</summary>
    public void After(double seconds, Action action) => Room.Later.After(seconds, () => RunIfNotOver(action));

    /// <inheritdoc cref="Schedule.MoveOnAfter"/>
    public void MoveOnAfter(double seconds, Action step) => Room.Later.MoveOnAfter(seconds, () => RunIfNotOver(step));

    void RunIfNotOver(Action action)
    {
        if (Room.Match == this && !mHasEnded) action();
    }

    public void SetStatus(string id, string current, string next, string timer) =>
        State.Set(Room.Game, Types.STATUS, new Status { CurrentStatus = current, NextStatus = next, TimerId = timer }, id);

    /// <summary>True if each squad has a block of tiles of its own in "Coin frenzy". Otherwise, its players sit at different blocks.</summary>
    public bool SquadsSitTogether { get; private set; }

    /// <summary>Adds the points of a round to the scores of the player and their squad, for this game and for the match.</summary>
    /// <returns>The points after the game's multiplier.</returns>
    public int AddScore(Guest guest, int points)
    {
        points *= Multiplier;
        guest.Score += points;
        State.Set(guest.Actor, Types.SCORE, new ScoreComp { Score = points }, kThisRound);
        State.Set(guest.Actor, Types.SCORE, new ScoreComp { Score = guest.Score });
        AddGamePoints(guest.Actor, points);
        mSquadScores[guest.SquadId] = ScoreOf(guest.SquadId) + points;
        if (State.Find(Types.SQUAD, guest.SquadId) is not { } squad) return points;
        State.Set(squad, Types.SCORE, new ScoreComp { Score = ScoreOf(guest.SquadId) });
        AddGamePoints(squad, points);
        return points;
    }

    /// <summary>Lets a bot show an emote about what has happened to it, but not every time. Does nothing for players.</summary>
    public void Feel(Guest guest, bool isGlad)
    {
        GuestRules.MoodRules moods = Bots.Moods;
        if (!guest.Occupant.IsBot || World.Chance.NextDouble() >= moods.Share) return;
        int[] emotes = isGlad ? moods.Glad : moods.Sad;
        After(World.Chance.Between(moods.After), () =>
        {
            if (mGuests.Contains(guest)) Room.Talk.Emote(guest.Occupant, emotes[World.Chance.Next(emotes.Length)]);
        });
    }

    void AddGamePoints(Actor actor, int points)
    {
        int before = actor.FindOne<ScoreComp>(Types.SCORE, Game.Id)?.Score ?? 0;
        State.Set(actor, Types.SCORE, new ScoreComp { Score = before + points }, Game.Id);
    }

    /// <summary>Sets the points that each player has earned in the round back to 0.</summary>
    public void ClearRound()
    {
        foreach (Guest guest in mGuests) State.Set(guest.Actor, Types.SCORE, new ScoreComp(), kThisRound);
    }

    public override void Prepare()
    {
        SquadsSitTogether = World.Chance.NextDouble() < mRules.Gfg.TogetherShare;
        DrawSquads();
        Room.Settings.ptbButtonCoolTimer = mRules.Ptb.FillSeconds;
        Room.Settings.ptbAutoPassTimer = mRules.Ptb.AutoPass;
        Room.Settings.tutorialRounds = mRules.Gfg.HelpRounds;
        Room.Settings.tutorialDelay = mRules.Gfg.HelpDelay;
        // From this list, clients know all players with whom the match began, even after some have left.
        State.Set(Room.Game, Types.SQUAD_COMP, new Squad { Players = [.. Room.Players.Select(o => o.Id)] });
        State.Set(Room.Game, Types.GO_FOR_GOLD_SQUAD, new GoForGoldMode { GFGSquadMode = SquadsSitTogether });
        TellGame();
        SetStatus(Ids.DPG_STATUS, Statuses.DPG_SQUAD_REVEAL, Statuses.DPG_MINIGAME_REVEAL, timer: "");
        Game.Prepare();
    }

    /// <summary>Forms the squads. Players who have waited on the same side of the lobby are in the same squad.</summary>
    void DrawSquads()
    {
        mSquadIds = [.. mRules.Squads];
        var waited = Room.Players.ToLookup(player => LobbyRules.SideOf(player.Seat) % mSquadIds.Count);
        foreach (var (squadIndex, id) in mSquadIds.Index())
        {
            List<Occupant> members = [.. waited[squadIndex]];
            World.Chance.Shuffle(CollectionsMarshal.AsSpan(members));
            string animal = World.Squads.Plan(id, members).Animal;
            Actor actor = State.Add(Types.SQUAD, id);
            List<string> ids = [.. members.Select(m => m.Id)];
            State.Set(actor, Types.SQUAD_COMP, new Squad { Players = ids, ColorName = World.Squads.ColourNameOf(id), AnimalName = animal });
            State.Set(actor, Types.SCORE, new ScoreComp());
            foreach (var (memberIndex, occupant) in members.Index()) Seat(occupant, id, squadIndex, memberIndex, members.Count);
        }
        // In a tie at the end, the squad that comes first in this list wins. The order is random, so that no colour has an advantage.
        World.Chance.Shuffle(CollectionsMarshal.AsSpan(mSquadIds));
    }

    void Seat(Occupant occupant, string squadId, int squadIndex, int memberIndex, int squadSize)
    {
        occupant.SquadId = squadId;
        occupant.IsReady = false;
        // In "Coin frenzy", either each squad sits round a block of tiles of its own, or each block seats one player of every squad.
        int order = SeatingOrder(memberIndex, squadSize);
        int block = SquadsSitTogether ? squadIndex : order;
        int side = SquadsSitTogether ? order : squadIndex;
        mGuests.Add(new Guest(occupant, new WalkLimit(World), squadIndex, memberIndex, side));
        Actor actor = occupant.Actor;
        State.Change<PlayerIds>(actor, Types.PLAYER_IDS, ids =>
        {
            ids.SquadId = squadId;
            ids.teamVoiceTag = squadId;
            ids.squadVoiceTag = squadId;
            // The players at a block are a team.
            ids.TeamId = Ids.TEAM_IDS[block];
        });
        State.Set(actor, Types.ELIMINATED, new EliminatedComp());
        State.Set(actor, Types.SCORE, new ScoreComp());
        foreach (string id in mGames.Select(g => g.Id).Append(kThisRound)) State.Set(actor, Types.SCORE, new ScoreComp(), id);
    }

    /// <summary>Position of a player in the seating order of their squad. In a squad of two, the second player is last, to sit opposite the first.</summary>
    static int SeatingOrder(int memberIndex, int squadSize)
    {
        bool isSecondOfTwo = squadSize == 2 && memberIndex == 1;
        return isSecondOfTwo ? Ids.TEAM_IDS.Count - 1 : memberIndex % Ids.TEAM_IDS.Count;
    }

    void TellGame() => State.Set(Room.Game, Types.DEVILS_PLAYGROUND, new DevilsPlayground
    {
        CurrentMiniGame = Game.Id,
        CurrentMiniGameIndex = mGameIndex,
        SquadIds = mSquadIds,
        miniGameList = [.. mGames.Select(g => g.Id)],
        ScoreMultipliers = [.. mRules.Multipliers.Take(mGames.Count)],
    });

    public override void Begin()
    {
        mBeganAt = mLastStep = World.Now;
        foreach (Occupant player in Room.People.Where(o => !o.IsSpectator)) MatchMessages.SendStart(Room, player, mGuests.Count);
        MatchMessages.ReportStart(Room);
    }

    public override void Step()
    {
        float passed = (float)(World.Now - mLastStep).TotalSeconds;
        mLastStep = World.Now;
        if (mHasEnded)
        {
            LeaveWhenAllWantAnother();
            return;
        }
        if (!mIsRevealed) WaitForScenes();
        else Game.Step(passed);
    }

    /// <summary>
    /// Shows the squads once all clients have opened the scene. Slow clients get only limited time, and minimised ones don't count.
    /// </summary>
    void WaitForScenes()
    {
        // Clients load in real time, however fast the room's clock runs.
        bool mayWait = (World.Now - mBeganAt).TotalSeconds < mRules.Status["load"] * World.Clock.Speed;
        if (mayWait && World.SlowClients.WaitOneStep(Room.Scenes)) return;
        mIsRevealed = true;
        Enter(Statuses.DPG_SQUAD_REVEAL, next: Statuses.DPG_MINIGAME_REVEAL, mRules.Status[Statuses.DPG_SQUAD_REVEAL], Reveal);
    }

    void Enter(string status, string next, double seconds, Action then)
    {
        Room.StartTimer(Room.Game, kTimer, seconds);
        SetStatus(Ids.DPG_STATUS, status, next, kTimer);
        MoveOnAfter(seconds, then);
    }

    void Reveal()
    {
        TellGame();
        double seconds = mRules.Status[Statuses.DPG_MINIGAME_REVEAL];
        if (IsNewToSomebody) Enter(Statuses.DPG_MINIGAME_REVEAL, next: Statuses.DPG_MINIGAME_FTUE, seconds, Explain);
        else Enter(Statuses.DPG_MINIGAME_REVEAL, next: Statuses.DPG_MINIGAME_READY_TO_GO, seconds, GetReady);
    }

    /// <summary>True if a player has played the game too seldom to know it. Then its rules are explained to everybody.</summary>
    bool IsNewToSomebody => mGuests.Exists(guest => !guest.Occupant.IsBot && guest.Occupant.Account.Played(Game.Id) < mRules.KnownAfter);

    void Explain() =>
        Enter(Statuses.DPG_MINIGAME_FTUE, next: Statuses.DPG_MINIGAME_READY_TO_GO, mRules.Status[Statuses.DPG_MINIGAME_FTUE], GetReady);

    void GetReady() => Enter(Statuses.DPG_MINIGAME_READY_TO_GO, next: Statuses.DPG_IN_MINIGAME, seconds: Game.Ready, BeginGame);

    void BeginGame()
    {
        SetStatus(Ids.DPG_STATUS, Statuses.DPG_IN_MINIGAME, Statuses.DPG_SCORE_UPDATE, timer: "");
        Game.Begin();
    }

    /// <summary>Shows the scores after a game, then begins the next one or ends the match.</summary>
    internal void GameOver()
    {
        bool isLast = mGameIndex == mGames.Count - 1;
        if (isLast) Enter(Statuses.DPG_SCORE_UPDATE, next: Statuses.DPG_GAME_END, mRules.Status["last"], End);
        else Enter(Statuses.DPG_SCORE_UPDATE, next: Statuses.DPG_SCORE_UPDATE_DELAY, mRules.Status[Statuses.DPG_SCORE_UPDATE], Pause);

        void Pause() =>
            Enter(Statuses.DPG_SCORE_UPDATE_DELAY, next: Statuses.DPG_MINIGAME_REVEAL, mRules.Status[Statuses.DPG_SCORE_UPDATE_DELAY], NextGame);
    }

    void NextGame()
    {
        Game.CleanUp();
        mGameIndex++;
        mGuests.ForEach(Readmit);
        ClearRound();
        Game.Prepare();
        Reveal();
    }

    internal void Readmit(Guest guest)
    {
        guest.IsOut = guest.IsSittingOut = false;
        State.Set(guest.Actor, Types.ELIMINATED, new EliminatedComp());
    }

    void End()
    {
        mHasEnded = true;
        // The room codes of visiting parties no longer lead here.
        Room.EndVisits();
        // The winner must come first, also after a tie, since clients show the first squad as the winner.
        mSquadIds = [.. Ranked()];
        Ranking = mSquadIds;
        TellGame();
        SetStatus(Ids.DPG_STATUS, Statuses.DPG_GAME_END, Statuses.NONE, timer: "");
        SetStatus(Ids.GAME, Statuses.GAME_END, Statuses.NONE, timer: "");
        Room.StartTimer(Room.Game, Ids.PLAYER_REPLAY_TIMER, mRules.Status[Statuses.DPG_GAME_END]);
        Guest? best = mGuests.MaxBy(g => g.Score);
        foreach (Guest guest in mGuests) Report(guest, Ids.MATCH_END, isMvp: guest == best, quit: false);
        LeaveAfter(mRules.Status[Statuses.DPG_GAME_END]);
    }

    void LeaveAfter(double seconds) => Room.Later.MoveOnAfter(seconds, () =>
    {
        if (Room.Match == this) mMatchOver();
    });

    /// <summary>Leaves the results early if all connected players want another match.</summary>
    void LeaveWhenAllWantAnother()
    {
        if (mIsLeaving) return;
        var here = Room.Players.Where(player => player.Visitor is not null).ToList();
        bool allWantAnother = here.Count > 0 && here.TrueForAll(player => player.WantsReplay);
        if (!allWantAnother) return;
        mIsLeaving = true;
        Room.StartTimer(Room.Game, Ids.PLAYER_REPLAY_TIMER, kLeaveDelay);
        LeaveAfter(kLeaveDelay);
    }

    /// <summary>Ids of the squads with the best one first. A squad that everybody has left comes last, whatever its score.</summary>
    IEnumerable<string> Ranked()
    {
        return mSquadIds.OrderByDescending(HasPlayers).ThenByDescending(ScoreOf);

        bool HasPlayers(string squadId) => mGuests.Exists(guest => guest.SquadId == squadId);
    }

    int PlaceOf(Guest guest) => PartyRules.PlaceOf(guest.SquadId, [.. Ranked()], ScoreOf);

    void Report(Guest guest, string messageId, bool isMvp, bool quit)
    {
        // The match doesn't count for bots, nor for players who have been away since before it began.
        if (!guest.Occupant.HasBegun) return;
        int place = quit ? mSquadIds.Count : PlaceOf(guest);
        bool hasWon = place == 1 && !quit;
        MatchResult result = hasWon ? MatchResult.Win : MatchResult.Loss;
        Dictionary<string, int> statistics = MatchMessages.ResultStatistics(Room, result, place, isMvp);
        statistics[MatchStats.SCORE] = guest.Score;
        var data = new KeyValues(statistics.Count + 3);
        foreach (var (name, value) in statistics) data.PutInt(name, value);
        // The same records as after a shooter match. They are always empty, since Pool Party has no power-ups.
        data.PutObject("uspu", new()).PutObject("eqpu", new()).PutObject("eqpl", new());
        MatchMessages.SendResult(Room, guest.Occupant, messageId, data);
        double seconds = (World.Now - mBeganAt).TotalSeconds;
        int gamesPlayed = quit ? mGameIndex : mGames.Count;
        Room.Pay(Room.OutcomeOf(guest.Occupant) with
        {
            Result = result,
            Quit = quit,
            Place = place,
            Seconds = seconds,
            SecondsAlive = seconds,
            IsMvp = isMvp,
            Statistics = statistics,
            Games = [.. mGames.Take(gamesPlayed).Select(game => game.Id)],
        });
    }

    public override void ReceiveComponent(Occupant sender, Occupant actor, string type, string id, KeyValues data)
    {
        bool isOwn = sender == actor && id == actor.Id.Text;
        if (isOwn && !mHasEnded && Find(actor) is { } guest) Game.Receive(guest, type, data);
    }

    public override void ReceiveAction(Occupant sender, Occupant actor, string type, KeyValues data)
    {
    }

    public override Vector2 Follow(Occupant sender, Occupant actor, Vector2 from, Vector2 to)
    {
        if (mHasEnded || sender != actor || Find(actor) is not { } guest) return from;
        return Game.Follow(guest, from, to);
    }

    public override void Left(Occupant occupant)
    {
        if (Find(occupant) is not { } guest) return;
        State.Set(guest.Actor, Types.PLAYER_STATUS, new PlayerStatus { PlayerInGameStatus = PlayerInGameStatus.LEFT });
        mGuests.Remove(guest);
        if (mHasEnded) return;
        if (State.Find(Types.SQUAD, guest.SquadId) is { } squad)
        {
            State.Change<Squad>(squad, Types.SQUAD_COMP, s =>
            {
                s.Players.Remove(guest.Id);
                s.LeftPlayers.Add(guest.Id);
            });
        }
        Report(guest, Ids.MATCH_LEAVE_MIDGAME, isMvp: false, quit: true);
        Game.Left(guest);
    }

    public override void CutOff(Occupant occupant) => Halt(occupant);

    public override void AttentionChanged(Occupant occupant)
    {
        if (!occupant.IsActive) Halt(occupant);
    }

    /// <summary>Stops the walking figure of a player who has disconnected or minimised the game, so that it doesn't run on the spot.</summary>
    void Halt(Occupant occupant)
    {
        if (occupant.Actor.FindOne<Position>(Types.POSITION) is { animationState: PartyGame.kWalks } at)
            Room.MoveTo(occupant, new Position { x = at.x, y = at.y, animationState = PartyGame.kIdle, directionState = at.directionState });
    }

    public override void CameBack(Occupant occupant)
    {
        if (!occupant.IsSpectator) MatchMessages.SendRejoin(Room, occupant, mGuests.Count);
    }

    public override void CleanUp()
    {
        foreach (PartyGame game in mGames) game.CleanUp();
        foreach (string type in new[] { Types.SQUAD, Types.TEAM, Types.LEFT_PLAYER })
            foreach (Actor actor in State.All(type)) State.Remove(actor);
        State.Drop(Room.Game, Types.STATUS, Ids.DPG_STATUS);
        foreach (Actor actor in State.All(Types.PLAYER).Append(Room.Game))
            foreach (string type in sComponentTypes) DropAll(actor, type);
        foreach (Occupant occupant in Room.Occupants) occupant.SquadId = "";
    }

    /// <summary>Removes all components of a type from an actor.</summary>
    void DropAll(Actor actor, string type)
    {
        if (!actor.Comps.TryGetValue(type, out var comps)) return;
        foreach (string id in comps.Keys.ToArray()) State.Drop(actor, type, id);
    }

    Guest? Find(Occupant occupant) => mGuests.Find(g => g.Occupant == occupant);

    static readonly string[] sComponentTypes =
    [
        Types.SQUAD_COMP, Types.DEVILS_PLAYGROUND, Types.GO_FOR_GOLD_SQUAD, Types.SCORE, Types.ELIMINATED, Types.TIMER, Types.DISCONNECTED,
        Types.FLOORISLAVA, Types.GO_FOR_GOLD_PLAYER_POSITION, Types.PASSTHEBOMB, Types.PASSTHEBOMBGAMEDATA,
    ];
}
