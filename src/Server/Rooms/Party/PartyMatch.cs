using System.Numerics;
using System.Runtime.InteropServices;
using Protocol;
using Protocol.Rooms;
using Protocol.Rooms.Acs;

namespace Server.Rooms.Party;

/// <summary>Four squads meet in a row of small games; whoever is out is back for the next one, and the points of all count.</summary>
public sealed class PartyMatch : Match
{
    const string kTimer = "party", kThisRound = "cr";
    const double kLeavesAfter = 3;

    readonly Action mIsOver;
    readonly PartyRules mRules;
    readonly List<Guest> mGuests = [];
    readonly Dictionary<string, int> mSquadScores = [];
    readonly List<PartyGame> mGames = [];
    List<string> mSquadIds = [];
    DateTimeOffset mBeganAt, mLastStep;
    bool mIsRevealed, mHasEnded, mIsLeaving;
    int mGame;

    public PartyMatch(ActorRoom room, Action isOver) : base(room)
    {
        mIsOver = isOver;
        mRules = room.Numbers<PartyRules>();
        Bots = room.Numbers<GuestRules>().Bots;
        string[] order = [.. mRules.Games];
        World.Chance.Shuffle(order);
        foreach (string game in order.OrderBy(id => id != World.FirstPartyGame).Take(mRules.GamesPerMatch)) mGames.Add(Create(game));
    }

    public new ActorRoom Room => base.Room;
    public PartyRules Rules => mRules;
    public GuestRules.BotRules Bots { get; }

    /// <summary>Everybody who plays and has not left.</summary>
    public IReadOnlyList<Guest> Guests => mGuests;

    /// <summary>The best squad first, once it is decided.</summary>
    public IReadOnlyList<string> Ranking { get; private set; } = [];
    internal PartyGame Game => mGames[mGame];
    int Multiplier => mGames.Count > 1 ? mRules.Multipliers[Math.Min(mGame, mRules.Multipliers.Length - 1)] : 1;

    public int ScoreOf(string squadId) => mSquadScores.GetValueOrDefault(squadId);

    PartyGame Create(string id) => id switch
    {
        Ids.FIL_STATUS => new LavaGame(this, mRules.Fil),
        Ids.GFG_STATUS => new CoinGame(this, mRules.Gfg),
        Ids.PTB_STATUS => new BombGame(this, mRules.Ptb),
        _ => throw new InvalidDataException($"a party knows no game \"{id}\""),
    };

    /// <summary>Unless the match is gone by then.</summary>
    public void After(double seconds, Action action) => Room.Later.After(seconds, () => DoIfOn(action));

    /// <inheritdoc cref="Schedule.MoveOnAfter"/>
    public void MoveOnAfter(double seconds, Action step) => Room.Later.MoveOnAfter(seconds, () => DoIfOn(step));

    void DoIfOn(Action action)
    {
        if (Room.Match == this && !mHasEnded) action();
    }

    public void SetStatus(string id, string current, string next, string timer) =>
        State.Set(Room.Game, Types.STATUS, new Status { CurrentStatus = current, NextStatus = next, TimerId = timer }, id);

    /// <summary>Each squad has a chest of its own; else every chest has one of each squad.</summary>
    public bool SquadsSitTogether { get; private set; }

    /// <summary>Points of a round: they count for the player and his squad, in this game and in all.</summary>
    /// <returns>What they were worth.</returns>
    public int AddScore(Guest guest, int points)
    {
        points *= Multiplier;
        guest.Score += points;
        State.Set(guest.Actor, Types.SCORE, new ScoreComp { Score = points }, kThisRound);
        State.Set(guest.Actor, Types.SCORE, new ScoreComp { Score = guest.Score });
        Raise(guest.Actor, points);
        mSquadScores[guest.SquadId] = ScoreOf(guest.SquadId) + points;
        if (State.Find(Types.SQUAD, guest.SquadId) is not { } squad) return points;
        State.Set(squad, Types.SCORE, new ScoreComp { Score = ScoreOf(guest.SquadId) });
        Raise(squad, points);
        return points;
    }

    /// <summary>Some bots show what they think of it.</summary>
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

    void Raise(Actor actor, int points) =>
        State.Set(actor, Types.SCORE, new ScoreComp { Score = points + (actor.FindOne<ScoreComp>(Types.SCORE, Game.Id)?.Score ?? 0) }, Game.Id);

    /// <summary>Nobody has points in the round that begins.</summary>
    public void ClearRound()
    {
        foreach (Guest guest in mGuests) State.Set(guest.Actor, Types.SCORE, new ScoreComp(), kThisRound);
    }

    public override void Prepare()
    {
        SquadsSitTogether = World.Chance.NextDouble() < mRules.Gfg.TogetherShare;
        DrawSquads();
        (Room.Settings.ptbButtonCoolTimer, Room.Settings.ptbAutoPassTimer) = (mRules.Ptb.FillSeconds, mRules.Ptb.AutoPass);
        (Room.Settings.tutorialRounds, Room.Settings.tutorialDelay) = (mRules.Gfg.HelpRounds, mRules.Gfg.HelpDelay);
        State.Set(Room.Game, Types.SQUAD_COMP, new Squad { Players = [.. Room.Players.Select(o => o.Id)] });
        State.Set(Room.Game, Types.GO_FOR_GOLD_SQUAD, new GoForGoldMode { GFGSquadMode = SquadsSitTogether });
        TellGame();
        SetStatus(Ids.DPG_STATUS, Statuses.DPG_SQUAD_REVEAL, Statuses.DPG_MINIGAME_REVEAL, "");
        Game.Prepare();
    }

    /// <summary>Each squad has waited on its own rug.</summary>
    void DrawSquads()
    {
        mSquadIds = [.. mRules.Squads];
        var waited = Room.Players.ToLookup(player => LobbyRules.SideOf(player.Seat) % mSquadIds.Count);
        foreach (var (squad, id) in mSquadIds.Index())
        {
            List<Occupant> members = [.. waited[squad]];
            World.Chance.Shuffle(CollectionsMarshal.AsSpan(members));
            var plan = World.Squads.Plan(id, members);
            Actor actor = State.Add(Types.SQUAD, id);
            List<string> ids = [.. plan.Members.Select(m => m.Id)];
            State.Set(actor, Types.SQUAD_COMP, new Squad { Players = ids, ColorName = World.Squads.ColourNameOf(id), AnimalName = plan.Animal });
            State.Set(actor, Types.SCORE, new ScoreComp());
            foreach (var (member, occupant) in plan.Members.Index()) Seat(occupant, id, squad, member, plan.Members.Count);
        }
        // Of those that are level in the end the one named first has won: by lot, not by colour.
        World.Chance.Shuffle(CollectionsMarshal.AsSpan(mSquadIds));
    }

    void Seat(Occupant occupant, string squadId, int squad, int member, int of)
    {
        occupant.SquadId = squadId;
        occupant.IsReady = false;
        int slot = of == 2 && member == 1 ? Ids.TEAM_IDS.Count - 1 : member % Ids.TEAM_IDS.Count;
        mGuests.Add(new Guest(occupant, new Walker(World), squad, member, slot));
        Actor actor = occupant.Actor;
        string team = Ids.TEAM_IDS[SquadsSitTogether ? squad : slot];
        State.Change<PlayerIds>(actor, Types.PLAYER_IDS, ids =>
            (ids.SquadId, ids.teamVoiceTag, ids.squadVoiceTag, ids.TeamId) = (squadId, squadId, squadId, team));
        State.Set(actor, Types.ELIMINATED, new EliminatedComp());
        State.Set(actor, Types.SCORE, new ScoreComp());
        foreach (string id in mGames.Select(g => g.Id).Append(kThisRound)) State.Set(actor, Types.SCORE, new ScoreComp(), id);
    }

    void TellGame() => State.Set(Room.Game, Types.DEVILS_PLAYGROUND, new DevilsPlayground
    {
        CurrentMiniGame = Game.Id,
        CurrentMiniGameIndex = mGame,
        SquadIds = mSquadIds,
        miniGameList = [.. mGames.Select(g => g.Id)],
        ScoreMultipliers = [.. mRules.Multipliers.Take(mGames.Count)],
    });

    public override void Begin()
    {
        mBeganAt = mLastStep = World.Now;
        foreach (Occupant player in Room.People.Where(o => !o.IsSpectator)) MatchWords.Begin(Room, player, mGuests.Count);
        MatchWords.MatchBegan(Room);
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

    /// <summary>The squads are shown once the slowest program has its scene, but nobody waits for ever, nor for one that is minimised.</summary>
    void WaitForScenes()
    {
        if ((World.Now - mBeganAt).TotalSeconds < mRules.Status["load"] * World.Clock.Speed && World.Stragglers.KeepWaiting(Room.Scenes)) return;
        mIsRevealed = true;
        Enter(Statuses.DPG_SQUAD_REVEAL, Statuses.DPG_MINIGAME_REVEAL, mRules.Status[Statuses.DPG_SQUAD_REVEAL], Reveal);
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
        if (IsNewToSomebody) Enter(Statuses.DPG_MINIGAME_REVEAL, Statuses.DPG_MINIGAME_FTUE, seconds, Explain);
        else Enter(Statuses.DPG_MINIGAME_REVEAL, Statuses.DPG_MINIGAME_READY_TO_GO, seconds, GetReady);
    }

    /// <summary>Then all see the rules, with time to read them.</summary>
    bool IsNewToSomebody => mGuests.Exists(guest => !guest.Occupant.IsBot && guest.Occupant.Account.Played(Game.Id) < mRules.KnownAfter);

    void Explain() =>
        Enter(Statuses.DPG_MINIGAME_FTUE, Statuses.DPG_MINIGAME_READY_TO_GO, mRules.Status[Statuses.DPG_MINIGAME_FTUE], GetReady);

    void GetReady() => Enter(Statuses.DPG_MINIGAME_READY_TO_GO, Statuses.DPG_IN_MINIGAME, Game.Ready, () =>
    {
        SetStatus(Ids.DPG_STATUS, Statuses.DPG_IN_MINIGAME, Statuses.DPG_SCORE_UPDATE, "");
        Game.Begin();
    });

    /// <summary>The game has been played.</summary>
    internal void GameOver()
    {
        bool isLast = mGame == mGames.Count - 1;
        if (isLast) Enter(Statuses.DPG_SCORE_UPDATE, Statuses.DPG_GAME_END, mRules.Status["last"], End);
        else Enter(Statuses.DPG_SCORE_UPDATE, Statuses.DPG_SCORE_UPDATE_DELAY, mRules.Status[Statuses.DPG_SCORE_UPDATE], () =>
            Enter(Statuses.DPG_SCORE_UPDATE_DELAY, Statuses.DPG_MINIGAME_REVEAL, mRules.Status[Statuses.DPG_SCORE_UPDATE_DELAY], NextGame));
    }

    void NextGame()
    {
        Game.CleanUp();
        mGame++;
        mGuests.ForEach(TakeBack);
        ClearRound();
        Game.Prepare();
        Reveal();
    }

    internal void TakeBack(Guest guest)
    {
        guest.IsOut = guest.IsSittingOut = false;
        State.Set(guest.Actor, Types.ELIMINATED, new EliminatedComp());
    }

    void End()
    {
        mHasEnded = true;
        Room.EndVisits();
        // Who stands first won, also in a tie: programs see places by the order of the squads alone.
        Ranking = mSquadIds = [.. Ranked()];
        TellGame();
        SetStatus(Ids.DPG_STATUS, Statuses.DPG_GAME_END, Statuses.NONE, "");
        SetStatus(Ids.GAME, Statuses.GAME_END, Statuses.NONE, "");
        Room.StartTimer(Room.Game, Ids.PLAYER_REPLAY_TIMER, mRules.Status[Statuses.DPG_GAME_END]);
        Guest? best = mGuests.MaxBy(g => g.Score);
        foreach (Guest guest in mGuests) Report(guest, Ids.MATCH_END, isMvp: guest == best, quit: false);
        LeaveAfter(mRules.Status[Statuses.DPG_GAME_END]);
    }

    void LeaveAfter(double seconds) => Room.Later.MoveOnAfter(seconds, () =>
    {
        if (Room.Match == this) mIsOver();
    });

    /// <summary>Nobody waits for a time that nobody needs.</summary>
    void LeaveWhenAllWantAnother()
    {
        var here = Room.Players.Where(player => player.Visitor is not null).ToList();
        if (mIsLeaving || here.Count == 0 || !here.TrueForAll(player => player.WantsReplay)) return;
        mIsLeaving = true;
        Room.StartTimer(Room.Game, Ids.PLAYER_REPLAY_TIMER, kLeavesAfter);
        LeaveAfter(kLeavesAfter);
    }

    /// <summary>The best squad first. One that all have left has lost, whatever it had.</summary>
    IEnumerable<string> Ranked() => mSquadIds.OrderByDescending(id => mGuests.Exists(guest => guest.SquadId == id)).ThenByDescending(ScoreOf);

    int PlaceOf(Guest guest) => PartyRules.PlaceOf(guest.SquadId, [.. Ranked()], ScoreOf);

    void Report(Guest guest, string word, bool isMvp, bool quit)
    {
        if (!guest.Occupant.HasBegun) return;
        int place = quit ? mSquadIds.Count : PlaceOf(guest);
        MatchResult result = place == 1 && !quit ? MatchResult.Win : MatchResult.Loss;
        Dictionary<string, int> statistics = MatchWords.Fate(Room, result, place, isMvp);
        statistics[MatchStats.SCORE] = guest.Score;
        var data = new KeyValues(statistics.Count + 3);
        foreach (var (name, value) in statistics) data.PutInt(name, value);
        MatchWords.End(Room, guest.Occupant, word, data.PutObject("uspu", new()).PutObject("eqpu", new()).PutObject("eqpl", new()));
        double seconds = (World.Now - mBeganAt).TotalSeconds;
        Room.Pay(Room.OutcomeOf(guest.Occupant) with
        {
            Result = result,
            Quit = quit,
            Place = place,
            Seconds = seconds,
            SecondsAlive = seconds,
            IsMvp = isMvp,
            Statistics = statistics,
            Games = [.. mGames.Take(quit ? mGame : mGames.Count).Select(game => game.Id)],
        });
    }

    public override void ReceiveComponent(Occupant sender, Occupant actor, string type, string id, KeyValues data)
    {
        if (sender == actor && id == actor.Id.Text && !mHasEnded && Find(actor) is { } guest) Game.Receive(guest, type, data);
    }

    public override void ReceiveAction(Occupant sender, Occupant actor, string type, KeyValues data)
    {
    }

    public override Vector2 Follow(Occupant sender, Occupant actor, Vector2 from, Vector2 to) =>
        sender == actor && !mHasEnded && Find(actor) is { } guest ? Game.Follow(guest, from, to) : from;

    public override void Left(Occupant occupant)
    {
        if (Find(occupant) is not { } guest) return;
        State.Set(guest.Actor, Types.PLAYER_STATUS, new PlayerStatus { PlayerInGameStatus = PlayerInGameStatus.LEFT });
        mGuests.Remove(guest);
        if (State.Find(Types.SQUAD, guest.SquadId) is { } squad && !mHasEnded)
            State.Change<Squad>(squad, Types.SQUAD_COMP, s =>
            {
                s.Players.Remove(guest.Id);
                s.LeftPlayers.Add(guest.Id);
            });
        if (mHasEnded) return;
        Report(guest, Ids.MATCH_LEAVE_MIDGAME, isMvp: false, quit: true);
        Game.Left(guest);
    }

    public override void CutOff(Occupant occupant) => Halt(occupant);

    public override void AttentionChanged(Occupant occupant)
    {
        if (!occupant.IsActive) Halt(occupant);
    }

    /// <summary>He has gone in the middle of a step, and must not run on the spot until he is back.</summary>
    void Halt(Occupant occupant)
    {
        if (occupant.Actor.FindOne<Position>(Types.POSITION) is { animationState: PartyGame.kWalks } at)
            Room.MoveTo(occupant, new Position { x = at.x, y = at.y, animationState = PartyGame.kIdle, directionState = at.directionState });
    }

    public override void CameBack(Occupant occupant)
    {
        if (!occupant.IsSpectator) MatchWords.Begin(Room, occupant, mGuests.Count, isBack: true);
    }

    public override void CleanUp()
    {
        foreach (PartyGame game in mGames) game.CleanUp();
        foreach (string type in new[] { Types.SQUAD, Types.TEAM, Types.LEFT_PLAYER })
            foreach (Actor actor in State.All(type)) State.Remove(actor);
        State.Drop(Room.Game, Types.STATUS, Ids.DPG_STATUS);
        foreach (Actor actor in State.All(Types.PLAYER).Append(Room.Game))
            foreach (string type in sParts)
                foreach (string id in actor.Comps.GetValueOrDefault(type)?.Keys.ToArray() ?? []) State.Drop(actor, type, id);
        foreach (Occupant occupant in Room.Occupants) occupant.SquadId = "";
    }

    Guest? Find(Occupant occupant) => mGuests.Find(g => g.Occupant == occupant);

    static readonly string[] sParts =
    [
        Types.SQUAD_COMP, Types.DEVILS_PLAYGROUND, Types.GO_FOR_GOLD_SQUAD, Types.SCORE, Types.ELIMINATED, Types.TIMER, Types.DISCONNECTED,
        Types.FLOORISLAVA, Types.GO_FOR_GOLD_PLAYER_POSITION, Types.PASSTHEBOMB, Types.PASSTHEBOMBGAMEDATA,
    ];
}
