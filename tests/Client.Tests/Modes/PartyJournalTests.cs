using System.Numerics;
using Engine;
using Protocol.Rooms;
using static Client.Tests.StagedActors;
using Acs = Protocol.Rooms.Acs;

namespace Client.Tests;

public sealed class PartyJournalTests : StagedMatch
{
    static readonly string[] sSquads = ["sG", "sO"];

    static readonly string[] sLava =
    [
        Statuses.FL_WAVE_OVERLAY, Statuses.FL_SPIN_STAGE, Statuses.FL_COUNTDOWN_STAGE, Statuses.FL_FREEZING_STAGE, Statuses.FL_ELECTROCUTION_STAGE,
        Statuses.FL_RETURN_STAGE,
    ];

    static readonly string[] sCoins =
    [
        Statuses.GG_ROUND_OVERLAY, Statuses.GG_PLATFORM_READY_STAGE, Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE, Statuses.GG_JUMP_STAGE,
        Statuses.GG_POINT_FEEDBACK_STAGE, Statuses.GG_RETURN_TO_BASE_STAGE,
    ];

    static readonly string[] sBomb =
    [
        Statuses.PB_ROUND_OVERLAY, Statuses.PB_NORMAL_STATE, Statuses.PB_HOT_STATE, Statuses.PB_HOTTER_STATE, Statuses.PB_EXPLOSIVE_STATE,
        Statuses.PB_EXPLODING_STATE, Statuses.PB_POINT_FEEDBACK_STAGE,
    ];

    [Theory]
    [InlineData(DPGGameManager.FloorIsLavaId, "lava")]
    [InlineData(DPGGameManager.CoinFrenzyId, "coins")]
    [InlineData(DPGGameManager.PassTheBombId, "bomb")]
    public void Each_game_of_the_party_is_played(string game, string journal)
    {
        Enter(game, journal);
        string[] stages = journal switch { "lava" => sLava, "coins" => sCoins, _ => sBomb };
        PlayRound(game, stages);
        Change(Types.GAME, Ids.GAME, Types.FLOORISLAVA, Wheel(wave: 2, PATTERN.SINGLE, rests: 540));
        Change(Types.GAME, Ids.GAME, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = 2 });
        foreach (string team in Ids.TEAM_IDS.Take(2))
            Change(Types.TEAM, team, Types.GO_FOR_GOLD, new GoForGold { playGround = [3, 0, 1, 0, 2, 0, 3, 0, 1], roundNo = 2 });
        PlayRound(game, stages[..4]);
        if (journal == "bomb")
        {
            foreach (string fuse in (string[])[Statuses.PB_NORMAL_STATE, Statuses.PB_HOT_STATE]) ThrowTwice(fuse);
        }
        See("the other squad scores", () =>
        {
            foreach (string of in (string[])["Ben", "sO"]) Change(of == "sO" ? Types.SQUAD : Types.PLAYER, of, Types.SCORE, new ScoreComp { Score = 30 });
        });
        See("Ann is out", () => Change(Types.PLAYER, "Ann", Types.ELIMINATED, new EliminatedComp { Eliminated = true }));
        See("is out", () => Change(Types.PLAYER, "Mop", Types.ELIMINATED, new EliminatedComp { Eliminated = true }));
        Pass(4);
        // he may walk among those who still play, and hides none of them
        if (journal != "coins") Assert.Equal(0, PartyRoom.MyFigure!.Node.Find("Avatar")!.Get<Skeleton>()!.SortOrder);
        PlayRound(game, stages[4..]);
        foreach (string name in (string[])["Ann", "Mop"])
            See($"{name} plays again", () => Change(Types.PLAYER, name, Types.ELIMINATED, new EliminatedComp()), 2);
        PlayRound(game, stages[..3]);
        if (journal == "coins") See("reads who was how good", ShowResults, 4);
        Close();
    }

    void PlayRound(string game, string[] stages)
    {
        foreach (string stage in stages)
        {
            See(stage, () =>
            {
                Change(Types.GAME, Ids.GAME, Types.TIMER, new Acs.Timer { TimeLeft = 4_500, TimeFull = 5_000 }, "t");
                Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = stage, TimerId = "t" }, game);
            });
            if (stage == Statuses.GG_MAIN_PLATFORM_SELECTION_STAGE) Choose();
            else Hold("D");
            Press("Space");
        }
    }

    /// <summary>The tile that he wants no more lets go of its sign. Later Ann wants the same, and the third time he chooses by mouse.</summary>
    void Choose()
    {
        var seat = Quorrels.Elements.MiddleOf(PartyRoom.MyFigure!.Node) + new Vector2(0, 20);
        switch (++mChoices)
        {
            case 1:
                See("drags too short for a choice", () => Hand.Drag(seat, seat + new Vector2(0, 10)));
                Want("D", 3);
                Want("A", 1);
                break;
            case 2:
                See("Ann wants the left one", () => Seat("Ann", 1));
                Want("A", 1);
                Want("S", 5);
                Want("A", 1);
                See("they will bump", () =>
                {
                    foreach (string name in (string[])["Mop", "Ann"]) Seat(name, 1, isCollide: true);
                });
                break;
            default:
                foreach (var way in new Vector2[] { new(0, 150), new(150, 0), new(-150, 0) }) See($"drags by {way}", () => Hand.Drag(seat, seat + way));
                break;
        }
    }

    void Want(string key, int tile)
    {
        Hold(key);
        See("the room knows", () => Seat("Mop", tile), 0.4f);
    }

    static void Seat(string name, int tile, bool isCollide = false) => Change(Types.PLAYER, name, Types.GO_FOR_GOLD_PLAYER_POSITION,
        new GoForGoldPlayerPosition { team = Ids.TEAM_IDS[0], cPosition = name == "Mop" ? 2 : 4, nPosition = tile, isCollide = isCollide });

    static void ShowResults()
    {
        foreach (var (name, score) in ((string, int)[])[("Mop", 10), ("Ann", 40), ("Ben", 20), ("Cat", 30)])
            Change(Types.PLAYER, name, Types.SCORE, new ScoreComp { Score = score });
        Game.OnMatchEndResponse(new() { statusCode = Api.ErrorCode.UnknownError });
        App.Post(() => DPGGameEndScreen.ShowPay(() => { }));
    }

    void ThrowTwice(string fuse)
    {
        See("another fuse burns", () => Change(Types.GAME, Ids.GAME, Types.STATUS, new Status { CurrentStatus = fuse, TimerId = "t" },
            DPGGameManager.PassTheBombId));
        foreach (bool isMine in new[] { true, false, true })
        {
            See(isMine ? "has the bomb" : "has thrown it", () => Change(Types.PLAYER, "Mop", Types.PASSTHEBOMB,
                new PassTheBombComp { playerId = "Mop", roundNumber = 1, isHoldingBomb = isMine, canPassBomb = true, NextPlayerIndex = 1 }), 0.6f);
            Pass(0.9f);
            Press("Space");
        }
    }

    /// <summary>It turns for three seconds.</summary>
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

    int mSeats, mChoices;

    void Enter(string played, string journal)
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
            ptbAutoPassTimer = -1,
        });
        var party = new DevilsPlayground { CurrentMiniGame = played, SquadIds = [.. sSquads], miniGameList = [played], ScoreMultipliers = [1] };
        Give(game, Types.DEVILS_PLAYGROUND, party);
        Give(game, Types.SQUAD_COMP, new Squad { Players = ["Mop", "Ann", "Ben", "Cat"] });
        Give(game, Types.GO_FOR_GOLD_SQUAD, new GoForGoldMode());
        Give(game, Types.PASSTHEBOMBGAMEDATA, new PassTheBombGameData { roundNumber = 1 });
        Give(game, Types.FLOORISLAVA, Wheel(wave: 1, PATTERN.DOUBLE90, rests: 450));
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.IN_PROGRESS });
        Give(game, Types.STATUS, new Status { CurrentStatus = Statuses.DPG_IN_MINIGAME, TimerId = "t" }, Ids.DPG_STATUS);
        Give(game, Types.STATUS, new Status { TimerId = "t" }, played);
        Give(game, Types.TIMER, new Acs.Timer { TimeLeft = 40_000, TimeFull = 60_000 }, "t");
        AddSquad("sG", "Frogs", "Green", "Mop", "Ann");
        AddSquad("sO", "Foxes", "Orange", "Ben", "Cat");
        Game.GameData.State.ReComputeCache("Mop");
        Open("QZ_DPGGameScene", () => DPGGameManager.Instance is { startCallDone: true }, journal);

        void AddSquad(string id, string animal, string colour, params string[] guests)
        {
            var squad = Add(Types.SQUAD, id);
            Give(squad, Types.SQUAD_COMP, new Squad { Players = [.. guests], AnimalName = animal, ColorName = colour });
            Give(squad, Types.SCORE, new ScoreComp());
            string team = Ids.TEAM_IDS[Array.IndexOf(sSquads, id)];
            Give(Add(Types.TEAM, team), Types.GO_FOR_GOLD, new GoForGold { playGround = [1, 0, 2, 0, 3, 0, 1, 0, 2], roundNo = 1 });
            foreach (string name in guests)
            {
                var guest = Add(Types.PLAYER, name);
                Give(guest, Types.PLAYER_IDS, new PlayerIds { SEId = name, SquadId = id, TeamId = played == DPGGameManager.CoinFrenzyId ? team : "" });
                Give(guest, Types.AVATAR, new Acs.Avatar { Name = name });
                Give(guest, Types.POSITION, new Acs.Position());
                Give(guest, Types.ELIMINATED, new EliminatedComp());
                foreach (string of in (string[])[name, played, "cr"]) Give(guest, Types.SCORE, new ScoreComp(), of);
                Give(guest, Types.GO_FOR_GOLD_PLAYER_POSITION, new GoForGoldPlayerPosition { team = team, cPosition = 2 * Array.IndexOf(guests, name) + 2 });
                Give(guest, Types.PASSTHEBOMB, new PassTheBombComp
                {
                    playerId = name,
                    roundNumber = 1,
                    isHoldingBomb = name == "Mop",
                    canPassBomb = true,
                    PositionIndex = mSeats++,
                    NextPlayerIndex = mSeats % 4,
                });
            }
        }
    }
}
