/*
 * Plays rounds and whole matches of the party games against a room state that the test writes
 * itself. Enter fills that state with a game, two squads and four guests, then opens the scene.
 * After that, PlayRound and Turn write one status after the other together with its timer, while
 * keys, taps and drags play the part of the user. No room answers here, so AddPoints, ReportChoice
 * and ThrowTwice write what it would report. Mop is the local user throughout, and mWatches, which
 * must be set before Enter, decides whether Mop plays or watches.
 */
using System.Numerics;
using Engine;
using Protocol.Rooms;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;

namespace Client.Tests;

public sealed class PartyJournalTests : StagedMatch
{
    /// <summary>Id of the component with a player's points in the current round.</summary>
    const string kThisRound = "cr";

    /// <summary>
    /// The position of a squad in this list also picks its team: AddSquad gives sG the first of
    /// Ids.TEAM_IDS and sO the second. ReportChoice relies on this, because it names the first team
    /// for Mop and Ann.
    /// </summary>
    static readonly string[] sSquads = ["sG", "sO"];

    /// <summary>
    /// The order counts in all three lists of stages, since the tests cut them by index. Here [..4]
    /// ends with the freezing stage, and [4..] goes on with electrocution and the return, where
    /// points are given.
    /// </summary>
    static readonly string[] sLavaStages =
    [
        Statuses.FL_WAVE_OVERLAY, Statuses.FL_SPIN_STAGE, Statuses.FL_COUNTDOWN_STAGE, Statuses.FL_FREEZING_STAGE, Statuses.FL_ELECTROCUTION_STAGE,
        Statuses.FL_RETURN_STAGE,
    ];

    /// <summary>
    /// The platform selection is the third entry, so both [..3] and [..4] contain it and lead to a
    /// call of Choose, while [4..] starts with the jump and doesn't.
    /// </summary>
    static readonly string[] sCoinStages =
    [
        Statuses.GG_ROUND_OVERLAY, Statuses.GG_COIN_SPIN_STAGE, Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE, Statuses.GG_PLATFORM_EDIT_STAGE,
        Statuses.GG_JUMP_STAGE, Statuses.GG_COIN_INVISIBLE_STAGE, Statuses.GG_RETURN_TO_BASE_STAGE, Statuses.GG_POINT_FEEDBACK_STAGE,
    ];

    /// <summary>
    /// The intro and the position info are left out, because they come once before the first round
    /// and not in each one. The cut at four falls between the hotter and the explosive state.
    /// </summary>
    static readonly string[] sBombStages =
    [
        Statuses.PB_ROUND_OVERLAY, Statuses.PB_NORMAL_STATE, Statuses.PB_HOT_STATE, Statuses.PB_HOTTER_STATE, Statuses.PB_EXPLOSIVE_STATE,
        Statuses.PB_EXPLODING_STATE, Statuses.PB_POINT_FEEDBACK_STAGE,
    ];

    /// <summary>
    /// These grow during a test and are never reset. xUnit makes a new instance for each test case,
    /// so they start at zero each time. AddSquad numbers the places in the circle with mSeats,
    /// Choose selects its case by mChoices, and ThrowTwice raises mBombPoints.
    /// </summary>
    int mSeats, mChoices, mBombPoints;
    bool mWatches;

    /// <summary>
    /// Plays one full round, then a second one that is interrupted after four stages for scores and
    /// eliminations, and finally the start of a third with everybody back. In Coin Frenzy this
    /// calls Choose three times, once per round, so that each of its cases runs once.
    /// </summary>
    [Theory]
    [InlineData(DPGGameManager.FloorIsLavaId, "lava")]
    [InlineData(DPGGameManager.CoinFrenzyId, "coins")]
    [InlineData(DPGGameManager.PassTheBombId, "bomb")]
    public void Each_game_of_Pool_Party_is_played(string game, string journal)
    {
        Enter(game, journal);
        if (journal == "bomb") PlayRound(game, [Statuses.PB_INTRO, Statuses.PB_POSINFO]);
        string[] stages = journal switch { "lava" => sLavaStages, "coins" => sCoinStages, _ => sBombStages };
        PlayRound(game, stages);
        // The next round, with data for each of the three games.
        Change(Types.GAME, Ids.GAME, Types.FLOORISLAVA, Wheel(wave: 2, PATTERN.SINGLE, rests: 540));
        Change(Types.GAME, Ids.GAME, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = 2 });
        // Only the first two teams have actors, because Enter adds two squads.
        foreach (string team in Ids.TEAM_IDS.Take(2))
            Change(Types.TEAM, team, Types.GO_FOR_GOLD, new GoForGold { playGround = [3, 0, 1, 0, 2, 0, 3, 0, 1], roundNo = 2 });
        // Stops in the middle of the round, so that the eliminations below happen while it is
        // being played. The rest follows with stages[4..].
        PlayRound(game, stages[..4]);
        if (journal == "bomb")
        {
            // Goes back from the hotter state to a normal and then a hot fuse, so that throws are
            // recorded with both.
            foreach (string fuse in (string[])[Statuses.PB_NORMAL_STATE, Statuses.PB_HOT_STATE]) ThrowTwice(fuse);
        }
        Step("the other squad scores", () =>
        {
            // This sets the totals and adds nothing. The later AddPoints then starts from what the
            // squad has here: if ScoreSquad returns 30, Ben's 20 points make it 50.
            Change(Types.PLAYER, "Ben", Types.SCORE, new ScoreComp { Score = 30 });
            Change(Types.SQUAD, "sO", Types.SCORE, new ScoreComp { Score = 30 });
        });
        Step("Ann is out", () => Change(Types.PLAYER, "Ann", Types.ELIMINATED, new EliminatedComp { Eliminated = true }));
        Step("is out", () => Change(Types.PLAYER, "Mop", Types.ELIMINATED, new EliminatedComp { Eliminated = true }));
        RecordAfter(4);
        // An eliminated player may walk among the others, but must not cover them. In Coin Frenzy, the game itself places all figures.
        if (journal != "coins") Assert.Equal(0, PartyRoom.MyFigure!.Node.Find("Avatar")!.Get<Skeleton>()!.SortOrder);
        // Mop is still out during these stages, so AddPoints passes over Mop and only Ben's squad
        // gains points.
        PlayRound(game, stages[4..]);
        // A new EliminatedComp has Eliminated at false, the default of a bool, and so takes back
        // the elimination. This has to come before the next round starts.
        foreach (string name in (string[])["Ann", "Mop"])
            Step($"{name} plays again", () => Change(Types.PLAYER, name, Types.ELIMINATED, new EliminatedComp()), seconds: 2);
        PlayRound(game, stages[..3]);
        if (journal == "coins") Step("reads who was how good", ShowResults, seconds: 4);
        CloseJournal();
    }

    /// <summary>
    /// The settings open first and the announcement second, so the order of opening alone would put
    /// the announcement in front. It stays for five seconds and is therefore still due when Escape
    /// is pressed, which must close the settings nevertheless.
    /// </summary>
    [Fact]
    public void An_open_screen_stays_in_front_of_the_announcement_of_the_next_round()
    {
        Enter(DPGGameManager.FloorIsLavaId, "lava");
        UIManager.Instance.QueuePush(ScreenId.SettingScreen);
        App.Advance(0.5f);
        RoundPopUpScreen.AnnounceRound(round: 2, rounds: 3, after: 0, stays: 5);
        App.Advance(0.5f);
        var settings = UIManager.Instance.GetScreen(ScreenId.SettingScreen)!;
        var announcement = UIManager.Instance.GetScreen(ScreenId.RoundPopUpScreenId)!;
        Assert.True(settings.Node.Get<Canvas>()!.Order > announcement.Node.Get<Canvas>()!.Order);
        // The arrow at the player is drawn over everything, so it has to be hidden.
        Assert.Null(Quorrels.Elements.Find("MyArrow"));
        Press("Escape");
        App.Advance(1);
        Assert.False(UIManager.Instance.IsOpen(ScreenId.SettingScreen));
    }

    /// <summary>A whole match of two games, from the presentation of the squads to the winners, for a player and for a spectator.</summary>
    [Theory]
    [InlineData(false, "party")]
    [InlineData(true, "party_watched")]
    public void Pool_Party_leads_from_game_to_game_and_to_the_winners(bool watches, string journal)
    {
        // Enter reads this when it fills the squads, so it can't be set later.
        mWatches = watches;
        // Any status other than DPG_IN_MINIGAME makes Enter prepare a match of two games instead
        // of a single one.
        Enter(DPGGameManager.FloorIsLavaId, journal, Statuses.DPG_SQUAD_REVEAL);
        Turn(Statuses.DPG_MINIGAME_REVEAL, 2.8f);
        Turn(Statuses.DPG_MINIGAME_FTUE, 2);
        Turn(Statuses.DPG_MINIGAME_READY_TO_GO, 2);
        Turn(Statuses.DPG_IN_MINIGAME);
        PlayRound(DPGGameManager.FloorIsLavaId, sLavaStages);
        SendEmote("Ann");
        // A departure shows in three places of the state: the squad loses the name, an actor for
        // the left player keeps the avatar, and the player's own actor vanishes. Ben is then the
        // only one in sO.
        Step("Cat leaves", () =>
        {
            SquadOf("sO").Players.Remove("Cat");
            var left = Add(Types.LEFT_PLAYER, "Cat");
            Give(left, Types.AVATAR, new Acs.Avatar { Name = "Cat" });
            Vanish(Types.PLAYER, "Cat");
        });
        Turn(Statuses.DPG_SCORE_UPDATE, 2);
        Turn(Statuses.DPG_SCORE_UPDATE_DELAY, 2);
        // The data must name the second game before the reveal starts, because the reveal is about
        // the game that is current then.
        Change(Types.GAME, Ids.GAME, Types.DEVILS_PLAYGROUND, Party(DPGGameManager.CoinFrenzyId));
        Turn(Statuses.DPG_MINIGAME_REVEAL, 2.8f);
        Turn(Statuses.DPG_MINIGAME_READY_TO_GO, 2);
        Turn(Statuses.DPG_IN_MINIGAME);
        PlayRound(DPGGameManager.CoinFrenzyId, sCoinStages[..4]);
        // Only a spectator has buttons to go from one player to another. They are tried in the
        // middle of a round, while there are figures to watch.
        if (watches)
        {
            Tap("Next", "Previous");
            Step("hears who leads", () =>
                SquadWipeOutConsoleMsgManager.Instance!.InitConsoleMessage("FOXES LEAD", showDelay: 0, hideDelay: 1, shouldFlashText: false));
            Assert.Equal([], FindFaults());
        }
        PlayRound(DPGGameManager.CoinFrenzyId, sCoinStages[4..]);
        Turn(Statuses.DPG_SCORE_UPDATE, 2);
        Turn(Statuses.DPG_GAME_END);
        // The ranking has to be in the state before the status that ends the match, so that it is
        // there when the end is shown.
        Rank("sO", "sG");
        // Without Ids.DPG_STATUS this changes the status of the game as a whole, which Enter set
        // to IN_PROGRESS. Turn changes only that of the party.
        Step("it is over", () => Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.GAME_END }), seconds: 3);
        RecordAfter(4, 4);
        UIManager.Instance.CloseScreen(ScreenId.DPGSquadStatsScreenId, playAnimation: false);
        // Turns the ranking round and opens the end screen again, which records the opposite
        // result without a second match.
        Rank("sG", "sO");
        Step("had the frogs won", () => UIManager.Instance.QueuePush(ScreenId.GameEndScreenId), seconds: 3);
        CloseJournal();

        // Puts the squads in the given order, winner first. Party makes a new object for each
        // call, so the order in sSquads stays as it is, and the scores of the squads aren't
        // touched.
        static void Rank(params string[] squads)
        {
            var party = Party(DPGGameManager.CoinFrenzyId);
            party.SquadIds = [.. squads];
            Change(Types.GAME, Ids.GAME, Types.DEVILS_PLAYGROUND, party);
        }

        // Moves the party to its next phase. The timer is written before the status that refers to
        // it by the id "t", and it has already used a tenth of its time: 4,500 of 5,000 are left.
        void Turn(string status, float seconds = 0.9f) => Step($"party: {status}", () =>
        {
            Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 4_500, TimeFull = 5_000 }, "t");
            Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = status, TimerId = "t" }, Ids.DPG_STATUS);
        }, seconds);
    }

    /// <summary>
    /// Must return the component that is in the state, not a copy, because the step in which Cat
    /// leaves removes the name from this very list.
    /// </summary>
    static Squad SquadOf(string id) => Game.GameData.State.FindOne(Types.SQUAD, id).FindOne<Squad>(Types.SQUAD_COMP)!;

    /// <summary>A match of two games, of which the second counts double.</summary>
    static DevilsPlayground Party(string played) => new()
    {
        CurrentMiniGame = played,
        CurrentMiniGameIndex = played == DPGGameManager.CoinFrenzyId ? 1 : 0,
        SquadIds = [.. sSquads],
        miniGameList = [DPGGameManager.FloorIsLavaId, DPGGameManager.CoinFrenzyId],
        ScoreMultipliers = [1, 2],
    };

    /// <summary>Gives Mop and Ben points for the round if they take part, and adds these to the scores of their squads.</summary>
    static void AddPoints()
    {
        foreach (var (name, points) in ((string, int)[])[("Mop", 10), ("Ben", 20)])
        {
            var player = Game.GameData.State.FindOne(Types.PLAYER, name);
            // A watching Mop exists only as a spectator, without player ids, and gets no points.
            if (player.PlayerIds() is not { } ids) continue;
            if (player.FindOne<EliminatedComp>(Types.ELIMINATED) is { Eliminated: true }) continue;
            Change(Types.PLAYER, name, Types.SCORE, new ScoreComp { Score = points }, kThisRound);
            // Mop and Ben are each the first of their squad, so both sit on tile 2.
            Change(Types.PLAYER, name, Types.GO_FOR_GOLD_PLAYER_POSITION,
                new GoForGoldPlayerPosition { team = ids.TeamId, cPosition = 2, roundScoreList = [$"{points}"] });
            // The round score above is replaced each time, but the squad's score adds up, so the
            // old value is read before the new one is written.
            int before = Game.GameData.State.FindOne(Types.SQUAD, ids.SquadId).ScoreSquad();
            Change(Types.SQUAD, ids.SquadId, Types.SCORE, new ScoreComp { Score = before + points });
        }
    }

    /// <summary>
    /// Shows the given stages one by one and lets the user act in each. The status is stored under
    /// the id of the game, apart from that of the party, so the party remains in its phase
    /// meanwhile.
    /// </summary>
    void PlayRound(string game, string[] stages)
    {
        foreach (string stage in stages)
        {
            Step(stage, () =>
            {
                // Points come first, so that they are in the state when the stage that presents
                // them begins.
                if (stage is Statuses.FL_RETURN_STAGE or Statuses.GG_POINT_FEEDBACK_STAGE) AddPoints();
                Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 4_500, TimeFull = 5_000 }, "t");
                Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = stage, TimerId = "t" }, game);
            });
            // Choosing needs a figure of one's own, which a spectator lacks. In all other cases D
            // is held, also in stages where it may have no effect, so that the journal shows what
            // the key does there.
            if (stage == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE && !mWatches) Choose();
            else Hold("D");
            Press("Space");
        }
    }

    /// <summary>
    /// Chooses a tile: by key in the first two calls, with the mouse in later ones. In the first call the player changes the choice, in the second Ann wants
    /// the same tile.
    /// </summary>
    void Choose()
    {
        // All drags start from this point at the player's own figure.
        var seat = Quorrels.Elements.MiddleOf(PartyRoom.MyFigure!.Node) + new Vector2(0, 20);
        mChoices++;
        switch (mChoices)
        {
            case 1:
                Step("drags too short for a choice", () => Hand.Drag(seat, seat + new Vector2(0, 10)));
                // Mop sits on tile 2 in the top row of three, so D leads to tile 3, A to tile 1,
                // and S, used in the second call, to tile 5 below.
                Want("D", 3);
                Want("A", 1);
                break;
            case 2:
                Step("Ann wants the left one", () => ReportChoice("Ann", 1));
                Want("A", 1);
                Want("S", 5);
                Want("A", 1);
                Step("they will bump", () =>
                {
                    // Both are reported again with the same tile, now with the flag for a
                    // collision. ReportChoice clears that flag unless told otherwise.
                    foreach (string name in (string[])["Mop", "Ann"]) ReportChoice(name, 1, isCollide: true);
                });
                break;
            default:
                // These drags are 150 long, against 10 for the one that was too short. No report
                // follows, so the room's state keeps its old choice.
                foreach (var way in new Vector2[] { new(0, 150), new(150, 0), new(-150, 0) }) Step($"drags by {way}", () => Hand.Drag(seat, seat + way));
                break;
        }
    }

    /// <summary>
    /// Holding the key only expresses a wish. The choice counts once the room reports it, so the
    /// tile given here must be the one to which the key leads from tile 2.
    /// </summary>
    void Want(string key, int tile)
    {
        Hold(key);
        Step("the room knows", () => ReportChoice("Mop", tile), seconds: 0.4f);
    }

    [Fact]
    public void The_countdown_above_the_local_players_bomb_covers_no_name_even_in_a_crowd()
    {
        Enter(DPGGameManager.PassTheBombId, "bomb");
        // Cat, the previous player in the circle, waits with another bomb. That makes the countdown appear.
        Change(Types.PLAYER, "Cat", Types.PASSTHEBOMB, new PassTheBombComp { playerId = "Cat", isHoldingBomb = true, PositionIndex = 3, NextPlayerIndex = 0 });
        // Enter leaves the status of each game without a current stage, so the bomb's stage must
        // be set here.
        Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = Statuses.PB_NORMAL_STATE, TimerId = "t" }, DPGGameManager.PassTheBombId);
        App.Advance(0.5f);
        var me = PartyRoom.MyFigure!.Node.WorldPosition;
        // Ben and Ann are moved close to Mop on both sides, at different heights, to leave the
        // countdown little room.
        PartyRoom.FigureOf("Ben")!.PutAt(me + new Vector2(-0.9f, 1));
        var mate = PartyRoom.FigureOf("Ann")!;
        mate.PutAt(me + new Vector2(0.9f, 2.4f));
        App.Advance(0.1f);
        var countdown = Quorrels.Elements.Find("FliesIn")!;
        var halfSize = new Vector2(30, 36);
        var covered = Box.Between(countdown.WorldPosition - halfSize, countdown.WorldPosition + halfSize);
        // The name is measured in the world and the countdown on the screen, so the name is
        // converted before the two are compared.
        var name = Camera.Main!.BoxOnScreen(mate.NameBounds!.Value);
        // A hidden countdown would cover nothing and prove nothing, so it must be visible.
        Assert.True(countdown.IsActive);
        Assert.False(covered.Overlaps(name));
    }

    /// <summary>Lets the room report the tile that a player has chosen. The tiles are numbered from 1, with three in a row.</summary>
    static void ReportChoice(string name, int tile, bool isCollide = false)
    {
        int seat = name == "Mop" ? 2 : 4; // the tiles on which Mop and Ann sit
        Change(Types.PLAYER, name, Types.GO_FOR_GOLD_PLAYER_POSITION,
            new GoForGoldPlayerPosition { team = Ids.TEAM_IDS[0], cPosition = seat, nPosition = tile, isCollide = isCollide });
    }

    static void ShowResults()
    {
        // Four different scores give a clear order: Ann, Cat, Ben, Mop.
        foreach (var (name, score) in ((string, int)[])[("Mop", 10), ("Ann", 40), ("Ben", 20), ("Cat", 30)])
            Change(Types.PLAYER, name, Types.SCORE, new ScoreComp { Score = score });
        // Without rewards, the screen shows a notice in their place.
        Game.OnMatchEndResponse(new() { statusCode = Api.ErrorCode.UnknownError });
        App.Post(() => DPGGameEndScreen.ShowRewards(() => { }));
    }

    /// <summary>Lets Mop throw the bomb, get another one and throw that, too.</summary>
    void ThrowTwice(string fuse)
    {
        Step("another fuse burns", () => Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = fuse, TimerId = "t" },
            DPGGameManager.PassTheBombId));
        // Mop has the bomb, has thrown it, and has another one. Each pass adds two points, so the
        // first call reports 2, 4 and 6, and the second 8, 10 and 12.
        foreach (bool isMine in new[] { true, false, true })
        {
            mBombPoints += 2; // Simpler than in a real room, which gives points only for throws.
            var bomb = new PassTheBombComp
            {
                playerId = "Mop",
                roundNumber = 1,
                isHoldingBomb = isMine,
                canPassBomb = true,
                NextPlayerIndex = 1,
                btps = mBombPoints,
            };
            Step(isMine ? "has the bomb" : "has thrown it", () => Change(Types.PLAYER, "Mop", Types.PASSTHEBOMB, bomb), seconds: 0.6f);
            // Meanwhile the button fills. Then Space throws the bomb, or does nothing if Mop has none.
            RecordAfter(0.9f);
            Press("Space");
        }
    }

    /// <summary>The lava wheel, which turns for three seconds and stops at the angle <paramref name="rests"/>.</summary>
    static FloorIsLava Wheel(int wave, PATTERN pattern, double rests) => new()
    {
        waveNo = wave,
        totalWaves = 5,
        wavePattern = (int)pattern,
        startTime = 500,
        topSpeedTime = 1500,
        endTime = 1000,
        topSpeedStartAngle = rests / 5,
        topSpeedEndAngle = rests * 4 / 5,
        endAngle = rests,
    };

    /// <summary>
    /// Builds the state completely before the scene opens. The local profile gets the id "Mop",
    /// which must match the name of the actor for the user.
    /// </summary>
    void Enter(string played, string journal, string status = Statuses.DPG_IN_MINIGAME)
    {
        Game.GetMyProfile().OstraEngineShortId = "Mop";
        Game.GameData.State = new State();
        var game = Add(Types.GAME, Ids.GAME);
        Give(game, Types.GENERAL_SETTINGS, new GeneralSettings
        {
            mode = GeneralSettings.DPGModeId,
            map = GeneralSettings.DPGMapId,
            refreshRate = 10,
            playerSpeed = 1,
            tutorialDelay = 6,
            ptbButtonCoolTimer = 0.6,
            ptbAutoPassTimer = -1, // never
        });
        bool isWholeMatch = status != Statuses.DPG_IN_MINIGAME;
        var singleGame = new DevilsPlayground { CurrentMiniGame = played, SquadIds = [.. sSquads], miniGameList = [played], ScoreMultipliers = [1] };
        Give(game, Types.DEVILS_PLAYGROUND, isWholeMatch ? Party(played) : singleGame);
        Give(game, Types.SQUAD_COMP, new Squad { Players = ["Mop", "Ann", "Ben", "Cat"] });
        Give(game, Types.GO_FOR_GOLD_SQUAD, new GoForGoldMode());
        Give(game, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = 1 });
        Give(game, Types.FLOORISLAVA, Wheel(wave: 1, PATTERN.DOUBLE90, rests: 450));
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.IN_PROGRESS });
        Give(game, Types.STATUS, new Status { CurrentStatus = status, TimerId = "t" }, Ids.DPG_STATUS);
        // Each game that may be played needs its own status. For the bomb, which isn't part of the
        // match of two, Append adds a third; for the others, Distinct drops the double.
        foreach (string one in Party(played).miniGameList.Append(played).Distinct()) Give(game, Types.STATUS, new Status { TimerId = "t" }, one);
        Give(game, Types.TIMER, new Acs.Timer { TimeLeft = 40_000, TimeFull = 60_000 }, "t");
        // When Mop watches, Eve takes the free place, so there are four players either way.
        AddSquad("sG", "Frogs", "Green", mWatches ? ["Eve", "Ann"] : ["Mop", "Ann"]);
        AddSquad("sO", "Foxes", "Orange", "Ben", "Cat");
        if (mWatches)
        {
            var me = Add(Types.SPECTATOR, "Mop");
            Give(me, Types.AVATAR, new Acs.Avatar { Name = "Mop" });
        }
        // Finds the actors for Mop, so it must run after all of them have been added.
        Game.GameData.State.ReComputeCache("Mop");
        Open("QZ_DPGGameScene", () => DPGGameManager.Instance is { startCallDone: true }, journal);

        void AddSquad(string id, string animal, string colour, params string[] guests)
        {
            var squad = Add(Types.SQUAD, id);
            Give(squad, Types.SQUAD_COMP, new Squad { Players = [.. guests], AnimalName = animal, ColorName = colour });
            Give(squad, Types.SCORE, new ScoreComp());
            string team = Ids.TEAM_IDS[Array.IndexOf(sSquads, id)];
            var teamActor = Add(Types.TEAM, team);
            Give(teamActor, Types.GO_FOR_GOLD, new GoForGold { playGround = [1, 0, 2, 0, 3, 0, 1, 0, 2], roundNo = 1 });
            foreach (string name in guests)
            {
                var guest = Add(Types.PLAYER, name);
                // In a single game, only Coin Frenzy puts the players in teams. A whole match
                // contains that game, so they have teams from the start.
                bool hasTeam = isWholeMatch || played == DPGGameManager.CoinFrenzyId;
                Give(guest, Types.PLAYER_IDS, new PlayerIds { SEId = name, SquadId = id, TeamId = hasTeam ? team : "" });
                Give(guest, Types.AVATAR, new Acs.Avatar { Name = name });
                Give(guest, Types.POSITION, new Acs.Position());
                Give(guest, Types.ELIMINATED, new EliminatedComp());
                // A player has a score in total, one for each game, and one for the current round.
                foreach (string scoreId in Party(played).miniGameList.Union([name, played, kThisRound])) Give(guest, Types.SCORE, new ScoreComp(), scoreId);
                // In Coin Frenzy, the first player of a squad sits on tile 2 and the second on tile 4.
                int seat = name == guests[0] ? 2 : 4;
                Give(guest, Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { team = team, cPosition = seat });
                Give(guest, Types.PASSTHEBOMB, new PassTheBombComp
                {
                    playerId = name,
                    roundNumber = 1,
                    isHoldingBomb = name == "Mop",
                    canPassBomb = true,
                    PositionIndex = mSeats,
                    NextPlayerIndex = (mSeats + 1) % 4,
                });
                // Counts on across both squads, which makes one circle of four: Mop or Eve has
                // place 0, Ann 1, Ben 2 and Cat 3, whose next player is 0 again.
                mSeats++;
            }
        }
    }
}
